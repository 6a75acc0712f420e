import { Component, Fragment, type ErrorInfo, type ReactNode } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';

import { PageMessage } from './page-message';

interface Props {
  /** Gets anew what the list could not be drawn without. */
  onRetry: () => void;
  children: ReactNode;
}

interface State {
  error: unknown;
  attempt: number;
}

export const THREADS_NOT_LOADED = "Couldn't load your threads";

/** Says why the thread list can't be shown, and makes it anew on request. */
export class ThreadListErrorBoundary extends Component<Props, State> {
  state: State = { error: null, attempt: 0 };

  static getDerivedStateFromError = (error: unknown) => ({ error });

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    console.warn('Chat list failed to load', error, componentStack);
  }

  tryAgain = () => {
    this.props.onRetry();
    this.setState(({ attempt }) => ({ error: null, attempt: attempt + 1 }));
  };

  render() {
    const { error, attempt } = this.state;
    if (error === null) return <Fragment key={attempt}>{this.props.children}</Fragment>;
    return (
      <PageMessage
        title={THREADS_NOT_LOADED}
        detail={describeConvexError(error)}
        action={{ label: 'Try again', onPress: this.tryAgain }}
      />
    );
  }
}
