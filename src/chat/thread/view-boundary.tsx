import { Component, type ReactNode } from 'react';

import { ThreadSentence } from './thread-notice';

interface Props {
  bottomInset: number;
  children: ReactNode;
}

/** Shows a notice in place of a thread that can't be drawn. */
export class ViewBoundary extends Component<Props, { failed: boolean }> {
  state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  componentDidCatch(error: unknown) {
    console.error("The thread couldn't be drawn.", error);
  }

  render() {
    const { bottomInset, children } = this.props;
    if (!this.state.failed) return children;
    const tryAgain = { label: 'Try again', onPress: () => this.setState({ failed: false }) };
    return <ThreadSentence sentence="This thread couldn’t be shown." bottomInset={bottomInset} action={tryAgain} />;
  }
}
