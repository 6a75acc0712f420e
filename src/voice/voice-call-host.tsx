import { useConvex } from 'convex/react';
import { useEffect, useState, type ReactNode } from 'react';

import { setVoiceExpanded, useVoiceCallState, voiceCall, voiceCallOn } from '@/app-state/voice-call';
import { useCallPictures } from '@/app-state/voice-call-pictures';
import { onVoiceRequest } from '@/app-state/voice-call-requests';
import { useAnnounced } from '@/controls/form/announced';
import { useAppActive } from '@/foundation/visibility';
import { ImageViewer } from '@/media/viewer/image-viewer';
import type { PullCard } from '@/message/pull-card';
import { CallOverlay } from '@/platform/web-rtc-overlay';

import { endLeftoverVoiceActivities } from './activity/voice-activity';
import { callStatus } from './call-status';
import { useCallViewer } from './look/use-call-viewer';
import { VoiceExpanded } from './look/voice-expanded';
import { VoiceWindow } from './look/voice-window';
import { takeRequestedCall } from './requested-call';
import { closeVoiceCall, dropVoiceCall, hangUpVoiceCall, setVoiceMuted } from './voice-calls';

interface Props {
  /** Draws the face of a pull request, which calls `open` when it is pressed. */
  drawPull: (pull: PullCard, open: () => void) => ReactNode;
  drawPullSheet: (pull: PullCard, close: () => void) => ReactNode;
}

/** Makes the calls that other parts of the app ask for, and shows the one that is on over every screen. */
export function VoiceCallHost({ drawPull, drawPullSheet }: Props) {
  const call = useVoiceCallState();
  const pictures = useCallPictures();
  const isActive = useAppActive();
  const viewer = useCallViewer(call !== null);
  const [closedId, setClosedId] = useState<number | null>(null);
  useVoiceRequests();
  const [hasCalled, setHasCalled] = useState(false);
  if (call && !hasCalled) setHasCalled(true);
  // What goes on in it is heard anyway.
  const { status } = callStatus(call?.phase ?? 'ended', 'listening', false);
  useAnnounced(hasCalled ? [status, call?.notice].filter(Boolean).join('. ') : null);

  // After a picture that was opened from the stage the window stays away until the stage is made small.
  const [wasAside, setWasAside] = useState(false);
  const isHeldAside = call?.expanded === true && (wasAside || viewer.aside);
  if (isHeldAside !== wasAside) setWasAside(isHeldAside);

  const over = viewer.pull
    ? drawPullSheet(viewer.pull, viewer.closePull)
    : viewer.request && <ImageViewer request={viewer.request} onClosing={viewer.startClosing} onClosed={viewer.close} />;
  // What lies over the call keeps its place when the call ends, and so isn't drawn anew.
  if (!call) {
    return (
      <>
        {null}
        {over}
      </>
    );
  }

  const { id, phase, settled, notice, expanded } = call;
  const leaving = (phase === 'ended' && settled && notice === null) || closedId === id;
  const aside = viewer.aside || isHeldAside;
  const shared = { call, pictures, onMute: setVoiceMuted, onEnd: hangUpVoiceCall, onOpenPicture: viewer.open };
  return (
    <>
      <CallOverlay covers={expanded && !leaving}>
        <VoiceWindow
          key={id}
          {...shared}
          running={isActive && !expanded && !aside}
          leaving={leaving}
          aside={aside}
          onGone={() => {
            if (!voiceCall()?.expanded) closeVoiceCall();
          }}
          onExpand={() => setVoiceExpanded(true)}
        />
        <VoiceExpanded
          key={`full-${id}`}
          {...shared}
          shown={expanded && !leaving}
          aside={viewer.aside}
          onHidden={closeVoiceCall}
          onMinimize={() => setVoiceExpanded(false)}
          onClose={() => setClosedId(id)}
          onOpenPull={viewer.openPull}
          drawPull={drawPull}
        />
      </CallOverlay>
      {over}
    </>
  );
}

function useVoiceRequests() {
  const client = useConvex();
  useEffect(() => {
    const take = () => takeRequestedCall(client);
    take();
    return onVoiceRequest(take);
  }, [client]);
  useEffect(() => dropVoiceCall, []);
}

/** Clears the lock screen of a call during which the app was stopped. */
export function EndLeftoverVoiceActivity() {
  useEffect(() => {
    if (!voiceCallOn()) endLeftoverVoiceActivities();
  }, []);
  return null;
}
