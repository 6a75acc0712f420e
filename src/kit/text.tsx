import { createContext, useContext, type ReactNode } from 'react';
import { Text as Words, type StyleProp, type TextStyle } from 'react-native';

import { FittingText } from '@/platform/fitting-text';
import { breaksLongWords } from '@/platform/styles';

import { Dressed } from './dressed';
import { EnvProvider, useEnv } from './environment';
import type { Modifiers } from './modifiers';
import { useAxis } from './place';
import { AsRow } from './row';
import { useTextStyle } from './text-style';
import { useParsed } from './use-parsed';

/** On among the words of a text: another text there is a run of the same paragraph. */
const InTextContext = createContext(false);

interface TextProps {
  children?: ReactNode;
  modifiers?: Modifiers;
}

export function Text({ children, modifiers }: TextProps) {
  const parsed = useParsed(modifiers);
  const isRun = useContext(InTextContext);
  if (children === undefined || children === null || children === false) return null;
  if (isRun) {
    return (
      <EnvProvider changes={parsed.env}>
        <Run>{children}</Run>
      </EnvProvider>
    );
  }
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} shrinks>
        {(style) => (
          <Paragraph isHeader={parsed.a11y.header} style={style as StyleProp<TextStyle>}>
            {children}
          </Paragraph>
        )}
      </Dressed>
    </AsRow>
  );
}

const Run = ({ children }: { children: ReactNode }) => <Words style={useTextStyle()}>{children}</Words>;

interface ParagraphProps {
  isHeader?: boolean;
  style: StyleProp<TextStyle>;
  children: ReactNode;
}

function Paragraph({ isHeader = false, style, children }: ParagraphProps) {
  const { lineLimit, minimumScale, selectable } = useEnv();
  const axis = useAxis();
  const look = [breaksLongWords, useTextStyle(), axis === 'horizontal' && SHRINKS, style];
  const fits = minimumScale !== undefined && lineLimit !== undefined;
  if (fits && lineLimit === 1 && typeof children === 'string') {
    return (
      <FittingText least={minimumScale} role={isHeader ? 'heading' : undefined} style={look}>
        {children}
      </FittingText>
    );
  }
  return (
    <Words
      numberOfLines={lineLimit}
      adjustsFontSizeToFit={fits || undefined}
      minimumFontScale={fits ? minimumScale : undefined}
      selectable={selectable || undefined}
      role={isHeader ? 'heading' : undefined}
      style={look}
    >
      <InTextContext value={true}>{children}</InTextContext>
    </Words>
  );
}

const SHRINKS: TextStyle = { flexShrink: 1 };
