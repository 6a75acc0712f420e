import { hasLooseWords } from '@/app-state/loose-words';
import { closeScreens } from '@/app-state/screens';
import { setVoiceExpanded, voiceCall, voiceCallOn } from '@/app-state/voice-call';
import { agreesTo } from '@/controls/agrees-to';
import { afterFullPage } from '@/platform/full-page';
import { topLayer } from '@/platform/open-layers';

/** In milliseconds. A layer that stays so long has asked something, and the person has not answered. */
const PATIENCE = 8000;

const agreesToLose = () => agreesTo('Discard', 'Discard what you are writing?', 'It isn’t saved yet.', { cancel: 'Keep editing' });

/** Closes whatever lies over the home screen. Comes false when the person rather stays. */
export async function clearHome(): Promise<boolean> {
  if (hasLooseWords() && !(await agreesToLose())) return false;
  // An iPhone closes one after the other, and no screen beneath them.
  for (let layer = topLayer(); layer; layer = topLayer()) {
    layer.close();
    const isClosed = await Promise.race([layer.closed.then(() => true), new Promise<false>((resolve) => setTimeout(resolve, PATIENCE, false))]);
    if (!isClosed) return false;
    await new Promise<void>(afterFullPage);
  }
  closeScreens();
  if (voiceCallOn() && voiceCall()?.expanded) setVoiceExpanded(false);
  return true;
}
