/** The sign-in kit of each tab listens here, and asks the service who is signed in now. */
export function tellOtherTabsOfSignOut(): void {
  const channel = new BroadcastChannel('clerk');
  channel.postMessage({ type: 'signout' });
  channel.close();
}
