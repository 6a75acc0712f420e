import type { PullCard } from '@/message/pull-card';

import { showPull } from '../pull-viewer';
import { PullCardFace } from './pull-card-face';

/** The card of a pull request in a reply. Pressed, it opens the pull request. */
export const ChatPullCard = ({ pull }: { pull: PullCard }) => <PullCardFace pull={pull} open={() => showPull(pull)} />;
