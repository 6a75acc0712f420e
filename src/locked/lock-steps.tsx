import IconAlertTriangleFilled from '@tabler/icons-react-native/IconAlertTriangleFilled';
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCloudOff from '@tabler/icons-react-native/IconCloudOff';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconKeyFilled from '@tabler/icons-react-native/IconKeyFilled';
import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import IconShieldCheckFilled from '@tabler/icons-react-native/IconShieldCheckFilled';
import { useEffect, useRef } from 'react';
import { Text, useWindowDimensions, View, type TextInput } from 'react-native';

import { NO_FILL } from '@/controls/form/no-fill';
import { TextField } from '@/controls/form/text-field';
import { PressableScale } from '@/controls/pressable-scale';
import { UpdateProgress } from '@/controls/sheet/update-progress';
import { clamp } from '@/foundation/clamp';
import { Icon, type IconPair } from '@/foundation/icon';
import { MONO } from '@/foundation/theme/mono';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { LockHeading, LockNote, LockTile, MAX_TEXT_SCALE, SHEET_WIDTH, StepHint, useWellFill } from './lock-parts';
import { DONE, INTRO, KEY, PASSWORD, recoveryKeyLines } from './lock-words';
import { formatRecoveryCode } from './recovery-key';
import { StrengthMeter } from './strength-meter';
import { isWeak, type LockSetup } from './use-lock-setup';

const LOCK: IconPair = { sf: 'lock.fill', fallback: IconLockFilled };
const POINT_GLYPHS = [IconShieldCheckFilled, IconCloudOff, IconAlertTriangleFilled] as const;

export function IntroStep() {
  return (
    <>
      <LockTile {...LOCK} />
      <LockHeading {...INTRO} />
      <LockPoints />
      <LockNote>{INTRO.notes.join(' ')}</LockNote>
    </>
  );
}

function LockPoints() {
  const styles = useStyles();
  return (
    <View style={styles.points}>
      {INTRO.points.map(({ sf, title, detail }, place) => (
        <View key={sf} style={styles.point}>
          <Icon sf={sf} fallback={POINT_GLYPHS[place]!} size={20} ink="foregroundSoft" />
          <View style={styles.pointWords}>
            <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.pointTitle}>
              {title}
            </Text>
            <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.pointDetail}>
              {detail}
            </Text>
          </View>
        </View>
      ))}
    </View>
  );
}

interface PasswordStepProps {
  setup: LockSetup;
  password: string;
  confirmation: string;
  onPassword: (text: string) => void;
  onConfirmation: (text: string) => void;
  onLock: () => void;
}

export function PasswordStep({ setup, password, confirmation, onPassword, onConfirmation, onLock }: PasswordStepProps) {
  const { busy, progress, waits, errors, endsCall, clearErrors } = setup;
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const first = useRef<TextInput>(null);
  const second = useRef<TextInput>(null);
  useEffect(() => first.current?.focus(), []);
  const field = {
    secure: true,
    fill: useWellFill(),
    autoCapitalize: 'none',
    autoCorrect: false,
    autoComplete: NO_FILL,
    keyboardAppearance: scheme,
    readOnly: busy,
    maxFontSizeMultiplier: MAX_TEXT_SCALE,
  } as const;
  return (
    <>
      <LockHeading {...PASSWORD} />
      <View style={styles.fields}>
        <TextField
          {...field}
          ref={first}
          value={password}
          onChangeText={(text) => {
            onPassword(text);
            clearErrors();
          }}
          placeholder={PASSWORD.field}
          returnKeyType="next"
          submitBehavior="submit"
          error={errors.password}
          onSubmitEditing={() => second.current?.focus()}
        />
        <StrengthMeter password={password} />
        <TextField
          {...field}
          ref={second}
          value={confirmation}
          onChangeText={(text) => {
            onConfirmation(text);
            clearErrors();
          }}
          placeholder={PASSWORD.confirmation}
          returnKeyType="go"
          error={errors.confirmation}
          onSubmitEditing={onLock}
        />
      </View>
      {busy ? (
        <View style={styles.progress}>
          <UpdateProgress
            progress={progress}
            label={`${PASSWORD.working} ${Math.round(progress * 100)}%`}
            fill={colors.foreground}
          />
          <StepHint>{waits ? PASSWORD.noLine : PASSWORD.wait}</StepHint>
        </View>
      ) : errors.form ? (
        <StepHint tone="danger">{errors.form}</StepHint>
      ) : isWeak(password) ? (
        <StepHint tone="strong">{PASSWORD.weak}</StepHint>
      ) : (
        <StepHint>{PASSWORD.hint}</StepHint>
      )}
      {endsCall && <StepHint tone="strong">{PASSWORD.endsCall}</StepHint>}
    </>
  );
}

export function KeyStep({ setup }: { setup: LockSetup }) {
  const { recoveryCode, errors, copied, copy, share } = setup;
  return (
    <>
      <LockTile sf="key.fill" fallback={IconKeyFilled} />
      <LockHeading {...KEY} />
      <RecoveryKeyBlock code={recoveryCode ?? ''} />
      <KeyActions copied={copied} onCopy={() => void copy()} onShare={() => void share()} />
      {errors.form ? <StepHint tone="danger">{errors.form}</StepHint> : <StepHint tone="strong">{KEY.warning}</StepHint>}
    </>
  );
}

/** Of a line of the key at the usual text size. */
const KEY_LINE = 240;

function RecoveryKeyBlock({ code }: { code: string }) {
  const styles = useStyles();
  // A line that breaks in itself is easily copied out wrong.
  const room = Math.min(useWindowDimensions().width, SHEET_WIDTH) - 2 * (spacing.xl + spacing.lg);
  return (
    <View style={[styles.keyBlock, { backgroundColor: useWellFill() }]}>
      <Text selectable maxFontSizeMultiplier={clamp(room / KEY_LINE, 1, MAX_TEXT_SCALE)} style={styles.key}>
        {recoveryKeyLines(formatRecoveryCode(code)).join('\n')}
      </Text>
    </View>
  );
}

function KeyActions({ copied, onCopy, onShare }: { copied: boolean; onCopy: () => void; onShare: () => void }) {
  const styles = useStyles();
  const copyFace = copied
    ? ({ label: KEY.copied, sf: 'checkmark', fallback: IconCheck } as const)
    : ({ label: KEY.copy, sf: 'doc.on.doc', fallback: IconCopy } as const);
  return (
    <View style={styles.keyActions}>
      <KeyButton {...copyFace} onPress={onCopy} />
      <KeyButton label={KEY.share} sf="square.and.arrow.up" fallback={IconShare2} onPress={onShare} />
    </View>
  );
}

function KeyButton({ label, onPress, ...glyph }: IconPair & { label: string; onPress: () => void }) {
  const styles = useStyles();
  const fill = useWellFill();
  return (
    <View style={styles.keyAction}>
      <PressableScale haptic={false} accessibilityLabel={label} onPress={onPress} style={[styles.keyButton, { backgroundColor: fill }]}>
        <Icon {...glyph} size={17} weight="medium" ink="foreground" />
        <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.keyLabel}>
          {label}
        </Text>
      </PressableScale>
    </View>
  );
}

export function DoneStep() {
  return (
    <>
      <LockTile {...LOCK} />
      <LockHeading {...DONE} />
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  points: { gap: spacing.lg },
  point: { flexDirection: 'row', gap: spacing.md },
  pointWords: { flex: 1, gap: 2 },
  pointTitle: { ...typography.label, color: colors.foreground },
  pointDetail: { ...typography.footnote, color: colors.foregroundMuted },
  fields: { gap: spacing.md },
  progress: { gap: spacing.sm },
  keyBlock: { padding: spacing.lg, borderRadius: 14, borderCurve: 'continuous' },
  key: {
    fontFamily: MONO,
    fontSize: 16,
    lineHeight: 26,
    fontWeight: '500',
    letterSpacing: 0.8,
    textAlign: 'center',
    color: colors.foreground,
  },
  keyActions: { flexDirection: 'row', gap: spacing.sm },
  keyAction: { flex: 1 },
  keyButton: {
    height: 46,
    borderRadius: 23,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
  },
  keyLabel: { ...typography.label, color: colors.foreground },
}));
