import { appBuildLine, appBuildLink, type AppBuild } from '@/code/computers/app-builds';
import { platformName } from '@/code/computers/computer-words';
import { useAppBuilds } from '@/code/computers/use-app-builds';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { tellFailure } from '@/foundation/tell-failure';
import { RowButton } from '@/kit/rows/buttons';
import { LoadingRow } from '@/kit/rows/plain-rows';
import { RowLabel } from '@/kit/rows/row-label';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { unbrokenFacts } from '@/kit/rows/unbroken-facts';
import { Section } from '@/kit/section';
import { HStack, Spacer } from '@/kit/stacks';
import { share } from '@/platform/share';

/** Sends the way to the desktop app to the computer that needs it. */
export function AppDownloads() {
  const { status, builds } = useAppBuilds();
  if (status === 'ready' && builds.length === 0) return null;
  return (
    <Section
      header={<SectionHeader>Download Korvu</SectionHeader>}
      footer={<SectionFooter>Send the link to your computer and open it there.</SectionFooter>}
    >
      {status === 'loading' ? (
        <LoadingRow />
      ) : (
        builds.map((build) => (
          <HStack key={build.platform}>
            <RowLabel title={platformName(build.platform)} subtitle={unbrokenFacts(appBuildLine(build))} />
            <Spacer />
            <RowButton label="Share" width={48} onPress={() => shareBuild(build)} />
          </HStack>
        ))
      )}
    </Section>
  );
}

const shareBuild = (build: AppBuild) =>
  void share({ message: appBuildLink(build), title: `Korvu for ${platformName(build.platform)}` }).catch(() =>
    tellFailure("Couldn't share the link", TRY_AGAIN),
  );
