import { Component, isValidElement, type ComponentType, type ReactElement } from 'react';

import { Note } from './note';

interface Props {
  content: ComponentType | ReactElement;
}

/** Shows a component, and a note in its place once it has thrown. */
export class Stage extends Component<Props, { failure: { error: unknown } | null }> {
  state = { failure: null as { error: unknown } | null };

  static getDerivedStateFromError(error: unknown) {
    return { failure: { error } };
  }

  render() {
    const { failure } = this.state;
    if (failure) return <Note error={failure.error} />;
    const { content: Content } = this.props;
    return isValidElement(Content) ? Content : <Content />;
  }
}
