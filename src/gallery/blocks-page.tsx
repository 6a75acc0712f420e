/*
 * Shows one sample of BLOCKS at a time, chosen by name. The name is also the block's key, so a
 * switch mounts a fresh UiBlock and no state carries over, and its position gives `start`: 'Boxes'
 * is third, so 2.
 */
import { useState } from 'react';

import { UiBlock } from '@/blocks/ui-block';

import { BLOCKS } from './blocks-samples';
import { Choice } from './choice';
import { Section, Stage } from './stage';

type Sample = keyof typeof BLOCKS;

/** Every part that a block of a reply can have. */
export default function BlocksPage() {
  const [sample, setSample] = useState<Sample>('Words');
  return (
    <Stage>
      <Section title="Blocks">
        {(Object.keys(BLOCKS) as Sample[]).map((name) => (
          <Choice key={name} label={name} chosen={name === sample} onPress={() => setSample(name)} />
        ))}
      </Section>
      <UiBlock
        key={sample}
        threadId={null}
        messageId="gallery"
        start={Object.keys(BLOCKS).indexOf(sample)}
        settled
        closed
        live={false}
        source={BLOCKS[sample]}
      />
    </Stage>
  );
}
