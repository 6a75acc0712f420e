/*
 * Draws a call from its props alone, once for each place the system offers: the lock-screen banner
 * and the compact, minimal and expanded forms of the island. Helpers inside the function build the
 * orb, the timer, the words, the sessions row and the button, and the returned object arranges
 * them with a size and an ink for each place. Nothing is remembered between runs, so whatever is
 * to change on screen has to arrive in the props.
 */
import { Button, HStack, Image, Spacer, Text, VStack } from '@expo/ui/swift-ui';
import {
  buttonBorderShape,
  buttonStyle,
  contentTransition,
  font,
  foregroundStyle,
  frame,
  labelStyle,
  lineLimit,
  monospacedDigit,
  multilineTextAlignment,
  padding,
  resizable,
  tint,
} from '@expo/ui/swift-ui/modifiers';
import type { LiveActivityLayout } from 'expo-widgets';
import type { SFSymbol } from 'sf-symbols-typescript';

import type { VoiceActivityProps } from './voice-activity-state';
import type { voiceCallActivity as others } from './voice-call-layout';

/**
 * A call on the lock screen and in the island. The phone gets this function as text and runs it in another process: it
 * may use nothing from outside but the imported views and modifiers.
 */
export const voiceCallActivity = function (props: VoiceActivityProps): LiveActivityLayout {
  'widget';
  // The banner takes the hierarchical inks, which follow the system's own text colours; the island
  // takes the fixed white and grey.
  const white = foregroundStyle('#ffffff');
  const primary = foregroundStyle({ type: 'hierarchical', style: 'primary' });
  const secondary = foregroundStyle({ type: 'hierarchical', style: 'secondary' });
  const grey = foregroundStyle('#a3a3a3');
  type Ink = typeof white;

  // Falls through three pictures: the orb asset of the mood, then the white mark, then a waveform
  // symbol. For the mood 'speaking', 40 off the island gives orb-speaking, 40 on it
  // orb-speaking-island, and 20 on it orb-speaking-island-small.
  const orb = (size: number, onIsland: boolean) => {
    const square = frame({ width: size, height: size });
    if (props.orb) {
      const place = onIsland ? (size <= 24 ? '-island-small' : '-island') : '';
      return <Image assetName={`orb-${props.orb}${place}`} modifiers={[resizable(), square, contentTransition('opacity')]} />;
    }
    // The mark is white, so it is used on the island only; the banner goes on to the symbol, which
    // takes the primary ink there.
    if (onIsland && props.markWhite) return <Image uiImage={props.markWhite} modifiers={[resizable(), square]} />;
    return <Image systemName="waveform" modifiers={[font({ size: 0.7 * size }), onIsland ? white : primary, square]} />;
  };

  // The system counts up from the start time by itself, so no update has to be sent for each
  // second. Even digits and a fixed width, aligned to the trailing edge, keep the neighbours still
  // while the time changes.
  const timer = (size: number, ink: Ink, width: number) => (
    <Text
      date={new Date(props.startedAt)}
      dateStyle="timer"
      modifiers={[
        font({ size, weight: 'semibold' }),
        monospacedDigit(),
        ink,
        multilineTextAlignment('trailing'),
        frame({ width, alignment: 'trailing' }),
      ]}
    />
  );

  // The target is written out because an imported constant would be undefined in the other
  // process. It must stay equal to HANG_UP_TARGET, or the listener in the app ignores the tap.
  const end = (isRound: boolean) => (
    <Button
      target="voice-hang-up"
      label="End"
      systemImage="phone.down.fill"
      role="destructive"
      modifiers={[
        buttonStyle('borderedProminent'),
        tint('#e7000b'),
        buttonBorderShape(isRound ? 'circle' : 'capsule'),
        labelStyle(isRound ? 'iconOnly' : 'titleAndIcon'),
      ]}
    />
  );

  const words = (titleInk: Ink, statusInk: Ink) => (
    <VStack alignment="leading" spacing={2}>
      <Text modifiers={[font({ size: 16, weight: 'semibold' }), titleInk, lineLimit(1)]}>{props.title}</Text>
      <HStack spacing={4}>
        <Image systemName={props.glyph as SFSymbol} modifiers={[font({ size: 11 }), statusInk]} />
        <Text modifiers={[font({ size: 13, weight: 'medium' }), statusInk, lineLimit(1)]}>{props.status}</Text>
      </HStack>
    </VStack>
  );

  // Without sessions the row is null and takes no space. Two sessions read '2' beside the compact
  // orb and the full text elsewhere.
  const sessions = (ink: Ink, isCompact: boolean) =>
    props.sessionCount > 0 ? (
      <HStack spacing={4}>
        <Image systemName={props.sessionGlyph as SFSymbol} modifiers={[font({ size: 12 }), ink]} />
        <Text modifiers={[font({ size: 13, weight: 'medium' }), ink, lineLimit(1)]}>
          {isCompact ? String(props.sessionCount) : props.sessionText}
        </Text>
      </HStack>
    ) : null;

  return {
    banner: (
      <VStack alignment="leading" spacing={10} modifiers={[padding({ all: 16 })]}>
        <HStack spacing={12}>
          {orb(40, false)}
          {words(primary, secondary)}
          <Spacer />
          {timer(20, primary, 72)}
          {end(true)}
        </HStack>
        {sessions(primary, false)}
      </VStack>
    ),
    compactLeading: (
      <HStack spacing={4}>
        {orb(20, true)}
        {sessions(white, true)}
      </HStack>
    ),
    compactTrailing: timer(14, white, 44),
    minimal: orb(18, true),
    expandedLeading: orb(40, true),
    expandedCenter: words(white, grey),
    expandedTrailing: timer(18, white, 64),
    expandedBottom: (
      <VStack spacing={8}>
        {sessions(white, false)}
        {end(false)}
      </VStack>
    ),
  };
} satisfies typeof others;
