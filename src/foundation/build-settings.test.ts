import { afterEach, beforeEach, expect, it, vi } from 'vitest';

const script = vi.hoisted(() => ({ address: '' }));

vi.mock('react-native', () => ({
  Platform: { OS: 'ios' },
  TurboModuleRegistry: {
    get: (name: string) => (name === 'SourceCode' ? { getConstants: () => ({ scriptURL: script.address }) } : null),
  },
}));
vi.mock('@/platform/script-machine', () => vi.importActual('../platform/script-machine.ts'));

beforeEach(() => {
  vi.resetModules();
  vi.stubEnv('EXPO_PUBLIC_CONVEX_URL', '/');
});
afterEach(() => vi.unstubAllEnvs());

it.each([
  ['http://192.168.1.20:8081/index.bundle?platform=ios', 'http://192.168.1.20:4400'],
  ['http://10.0.2.2:8081/index.bundle?platform=android', 'http://10.0.2.2:4400'],
  ['file:///var/app/main.jsbundle', 'http://localhost:4400'],
])('a phone whose script is at %s finds the local service at %s', async (address, service) => {
  script.address = address;
  const { convexUrl, clerkProxyUrl } = await import('./build-settings');
  expect(convexUrl).toBe(service);
  expect(clerkProxyUrl).toBe(`${service}/auth`);
});
