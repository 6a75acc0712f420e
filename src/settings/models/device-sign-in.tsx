import { useCopying } from '@/controls/use-copying';
import { succeed } from '@/foundation/haptics';
import { Button } from '@/kit/button';
import { buttonStyle, font, textSelection } from '@/kit/modifiers';
import { BARE_ROW } from '@/kit/rows/bare-row';
import { PrimaryButton } from '@/kit/rows/buttons';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { writeClipboard } from '@/platform/clipboard';

import { openMakerSignIn } from './sign-in-page';
import { CancelSection } from './sign-in-rows';
import type { SubscriptionRecord } from './subscription-record';

const CODE = [font({ textStyle: 'title2', weight: 'semibold', design: 'monospaced' }), textSelection(true)];
const COPIED_MS = 2000;

interface DeviceSignInProps {
  subscription: SubscriptionRecord;
  url: string;
  code?: string;
}

/** The maker's page asks for the code that is shown here. */
export function DeviceSignIn({ subscription: { provider, maker }, url, code }: DeviceSignInProps) {
  const openPage = async () => {
    if (code) await writeClipboard(code);
    openMakerSignIn(provider, url);
  };
  return (
    <>
      {code && <CodeSection code={code} maker={maker} />}
      <Section>
        <PrimaryButton label="Open sign-in page" onPress={() => void openPage()} modifiers={BARE_ROW} />
      </Section>
      <CancelSection provider={provider} note="Waiting for you to finish there." />
    </>
  );
}

function CodeSection({ code, maker }: { code: string; maker: string }) {
  const copying = useCopying(
    'Copy',
    async () => {
      const isCopied = await writeClipboard(code);
      if (isCopied) succeed();
      return isCopied;
    },
    COPIED_MS,
  );
  return (
    <Section
      footer={
        <SectionFooter>
          {`Enter this code on ${maker}'s sign-in page. It's copied for you when you open the page.`}
        </SectionFooter>
      }
    >
      <HStack>
        <Text modifiers={CODE}>{code}</Text>
        <Spacer />
        <Button label={copying.label} onPress={() => void copying.onPress()} modifiers={[buttonStyle('borderless')]} />
      </HStack>
    </Section>
  );
}
