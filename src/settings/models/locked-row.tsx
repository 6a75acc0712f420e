import { openScreen } from '@/app-state/screens';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { Image } from '@/kit/image';
import { font, foregroundStyle } from '@/kit/modifiers';
import { QUIET } from '@/kit/rows/bare-row';
import { HStack, Spacer, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

export const TOOLS_COUNT = 'Searches, images and tools still count toward your Korvu limits.';
export const TOOLS_STILL_COUNT = `The model runs on your plan. ${TOOLS_COUNT}`;

const DESCRIPTION = [font({ textStyle: 'subheadline' }), QUIET];
const TERTIARY = [foregroundStyle({ type: 'hierarchical', style: 'tertiary' })];

/** Stands where subscriptions need a plan with Korvu, and offers one. */
export function LockedRow() {
  const { foreground } = useColors();
  return (
    <Button onPress={() => openScreen('upgrade', { reason: 'subscriptions' })}>
      <HStack>
        <VStack alignment="leading" spacing={2}>
          <Text modifiers={[foregroundStyle(foreground)]}>Use your own subscription or API key</Text>
          <Text modifiers={DESCRIPTION}>{`${TOOLS_STILL_COUNT} Requires a paid plan.`}</Text>
        </VStack>
        <Spacer />
        <Image systemName="chevron.right" size={13} modifiers={TERTIARY} />
      </HStack>
    </Button>
  );
}
