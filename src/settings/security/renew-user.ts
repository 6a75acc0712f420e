import type { UserResource } from '@clerk/expo/types';

/**
 * The service's answer to a change has renewed the user already. What else hangs on it follows when it can: a connection
 * that is lost just then must not make a change that went through look failed.
 */
export const renewUser = (user: UserResource): void => void user.reload().catch(() => {});
