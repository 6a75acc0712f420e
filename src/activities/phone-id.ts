import { randomId } from '@/platform/random-id';
import { secureStore } from '@/platform/secure-store';

const KEY = 'korvu.activity.phone';

let id: string | null = null;

/** Names this phone to the backend, as long as the app is installed. */
export const phoneId = (): string => (id ??= remembered() ?? made());

function remembered(): string | null {
  try {
    const stored = secureStore.get(KEY);
    return stored && /^[A-Za-z\d-]{8,64}$/.test(stored) ? stored : null;
  } catch {
    return null;
  }
}

function made(): string {
  const made = randomId();
  try {
    secureStore.set(KEY, made);
  } catch (error) {
    console.warn('Couldn’t remember this phone for its Live Activity.', error);
  }
  return made;
}
