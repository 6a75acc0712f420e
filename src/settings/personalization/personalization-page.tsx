import { useAccent } from '@/foundation/look/accent';
import { useAccountImages } from '@/foundation/look/account-look';
import { frostPref, fullBlurPref, wallpaperPref, type Wallpaper } from '@/foundation/look/wallpaper';
import { useStore } from '@/foundation/store';
import { SettingsPage } from '@/kit/pages/settings-page';
import { ActionRow } from '@/kit/rows/action-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Toggle } from '@/kit/toggle';

import { AccentSwatches } from './accent-swatches';
import { BackgroundGrid } from './background-grid';
import { FrostSlider } from './frost-slider';
import { useLookActions } from './look-actions';

function selectedKey(wallpaper: Wallpaper | null): string | undefined {
  if (!wallpaper) return 'none';
  const { background } = wallpaper;
  return background.kind === 'preset' ? background.id : background.storageId;
}

export default function PersonalizationPage() {
  const images = useAccountImages() ?? [];
  const wallpaper = useStore(wallpaperPref);
  const frost = useStore(frostPref);
  const fullBlur = useStore(fullBlurPref);
  const accent = useAccent();
  const { choose, setAccent, setFrost, setFullBlur, removeImage, uploadPhoto, uploading } = useLookActions();
  const photo = wallpaper?.background.kind === 'image' ? wallpaper.background.storageId : undefined;

  return (
    <SettingsPage title="Personalization">
      <Section
        header={<SectionHeader>Background</SectionHeader>}
        footer={
          <SectionFooter>
            A picture behind the chat and the thread list. Each one keeps its own colors and frost.
          </SectionFooter>
        }
      >
        <BackgroundGrid images={images} selected={selectedKey(wallpaper)} onChoose={choose} />
        <ActionRow title={uploading ? 'Uploading…' : 'Choose photo'} onPress={() => void uploadPhoto()} />
        {photo !== undefined && (
          <ActionRow destructive title="Remove this photo" onPress={() => void removeImage(photo)} />
        )}
      </Section>
      {wallpaper && (
        <Section
          header={<SectionHeader>Frost</SectionHeader>}
          footer={<SectionFooter>How much the chat and the thread list cover the picture.</SectionFooter>}
        >
          <FrostSlider frost={frost} onCommit={setFrost} />
          <Toggle label="Blur the whole picture" isOn={fullBlur} onIsOnChange={setFullBlur} />
        </Section>
      )}
      <Section header={<SectionHeader>Accent</SectionHeader>}>
        <AccentSwatches value={accent} onChange={setAccent} />
      </Section>
    </SettingsPage>
  );
}
