import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel } from '@/kit/modifiers';
import { Section } from '@/kit/section';
import { Toggle } from '@/kit/toggle';

import { CAPABILITY_FILTERS, isFiltering, NO_FILTER, type ModelFilter } from './model-filter';

interface ModelFilterMenuProps {
  /** The makers' names. */
  providers: readonly string[];
  filter: ModelFilter;
  onChange: (filter: ModelFilter) => void;
}

export function ModelFilterMenu({ providers, filter, onChange }: ModelFilterMenuProps) {
  const isOn = isFiltering(filter);
  const toggle = (key: (typeof CAPABILITY_FILTERS)[number]['key'], isWanted: boolean) => {
    const capabilities = new Set(filter.capabilities);
    if (isWanted) capabilities.add(key);
    else capabilities.delete(key);
    onChange({ ...filter, capabilities });
  };
  const choose = (provider: string | null) => onChange({ ...filter, provider });
  return (
    <Menu
      label="Filter"
      systemImage={isOn ? 'line.3.horizontal.decrease.circle.fill' : 'line.3.horizontal.decrease.circle'}
      modifiers={[accessibilityLabel(isOn ? 'Filter, on' : 'Filter')]}
    >
      <Section title="Can do">
        {CAPABILITY_FILTERS.map(({ key, label }) => (
          <Toggle
            key={key}
            label={label}
            isOn={filter.capabilities.has(key)}
            onIsOnChange={(isWanted) => toggle(key, isWanted)}
          />
        ))}
      </Section>
      {providers.length > 1 && (
        <Section title="Made by">
          <Toggle label="Anyone" isOn={filter.provider === null} onIsOnChange={() => choose(null)} />
          {providers.map((provider) => (
            <Toggle
              key={provider}
              label={provider}
              isOn={provider === filter.provider}
              onIsOnChange={(isWanted) => choose(isWanted ? provider : null)}
            />
          ))}
        </Section>
      )}
      {isOn && (
        <Section>
          <Button label="Clear filters" onPress={() => onChange(NO_FILTER)} />
        </Section>
      )}
    </Menu>
  );
}
