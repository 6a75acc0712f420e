import { mutation, query } from '@/foundation/backend/reference';

/** What the backend needs in order to start and change the activity while the app sleeps. */
export interface Registration {
  phone: string;
  /** The app's own name at the notification service. */
  app: string;
  startToken?: string;
  activity: { id: string; token: string } | null;
  /** The app is in front and changes the activity itself. */
  open: boolean;
  /** Where the pictures of projects lie on this phone. */
  icons?: string;
}

export const activityApi = {
  mine: query('activity:mine'),
  register: mutation<Registration>('activity:register'),
  unregister: mutation<{ phone: string }>('activity:unregister'),
};
