import { goBackOr } from '@/auth/go-back';

/** Closes a sheet that is a screen of its own. A link may have opened it first: then it leads home. */
export const leaveSheet = () => goBackOr('/');
