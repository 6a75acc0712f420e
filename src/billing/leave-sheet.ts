import { goBackOr } from '@/auth/go-back';
import { slideAway } from '@/platform/slide-away';

/** Closes a sheet that is a screen of its own. A link may have opened it first: then it leads home. */
export const leaveSheet = () => slideAway(() => goBackOr('/'));
