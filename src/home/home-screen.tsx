import { AppShell } from './app-shell';

export function HomeScreen() {
  return <AppShell />;
}
