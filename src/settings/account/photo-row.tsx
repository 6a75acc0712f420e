import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel, disabled } from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { RowLabel } from '@/kit/rows/row-label';
import { HStack, Spacer } from '@/kit/stacks';

import type { ProfilePhoto } from './profile-photo';

export const PhotoRow = ({ photo, hasPhoto }: { photo: ProfilePhoto; hasPhoto: boolean }) => (
  <Menu
    label={
      <HStack>
        <RowLabel title="Profile photo" />
        <Spacer />
        {photo.saving && <ProgressView />}
      </HStack>
    }
    modifiers={[accessibilityLabel('Profile photo'), disabled(photo.saving)]}
  >
    <Button label="Choose photo" systemImage="photo.on.rectangle" onPress={photo.choose} />
    <Button label="Take photo" systemImage="camera" onPress={photo.take} />
    {hasPhoto && <Button role="destructive" label="Remove photo" systemImage="trash" onPress={photo.remove} />}
  </Menu>
);
