import type { ConvexReactClient } from 'convex/react';

import { setVoiceExpanded, voiceCallOn } from '@/app-state/voice-call';
import { takeVoiceRequest } from '@/app-state/voice-call-requests';
import { showAlert } from '@/platform/alert';

import { startDemoVoiceCall, startVoiceCall } from './voice-calls';

/** Makes the call that some part of the app asks for. Whoever asks for one during another finds that one. */
export function takeRequestedCall(client: ConvexReactClient): void {
  const request = takeVoiceRequest();
  if (!request) return;
  if (voiceCallOn()) return setVoiceExpanded(true);
  if (request.kind === 'demo') return startDemoVoiceCall(request.hold, request.options);

  const start = () => startVoiceCall(client, request.threadId, request.projectId);
  if (!request.byLink) return start();
  showAlert('Start a voice call?', 'A link asks for it. Korvu will listen through your microphone.', [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Start call', onPress: start },
  ]);
}
