import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { setVoiceExpanded, voiceCallOn } from '@/app-state/voice-call';
import { takeVoiceRequest } from '@/app-state/voice-call-requests';
import { agreesTo } from '@/controls/agrees-to';

import { startDemoVoiceCall, startVoiceCall } from './voice-calls';

/** Makes the call that some part of the app asks for. Whoever asks for one during another finds that one. */
export function takeRequestedCall(client: ConvexReactClient): void {
  const request = takeVoiceRequest();
  if (!request) return;
  if (voiceCallOn()) return setVoiceExpanded(true);
  if (request.kind === 'demo') return startDemoVoiceCall(request.hold, request.options);

  const start = () => startVoiceCall(client, request.threadId, request.projectId);
  if (!request.byLink) return start();
  const words = 'A link asks for it. Korvu will listen through your microphone.';
  void onePress({ name: 'call by link' }, async () => {
    if (await agreesTo('Start call', 'Start a voice call?', words, { isDestructive: false })) start();
  });
}
