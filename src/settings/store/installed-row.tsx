/*
 * Draws one installed item in one of two shapes. When the switch is all there is to press, the
 * whole row is a Toggle; when the item has a page or needs an action, Controls sets out words,
 * button or switch, and chevron side by side. Both shapes sit in the same swipe actions, and
 * problemOf decides what is wrong and whether a button takes the place of the switch. The row
 * keeps no state: every press goes to its callbacks with the item.
 */
import { memo } from 'react';
import { Pressable, Text, View } from 'react-native';

import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { RNHostView } from '@/kit/host';
import { Image } from '@/kit/image';
import { accessibilityLabel, frame, labelsHidden, tint } from '@/kit/modifiers';
import { RowActionsContext, useRowActions } from '@/kit/row-actions';
import { ROW_INSET } from '@/kit/row';
import { RowButton } from '@/kit/rows/buttons';
import { HStack } from '@/kit/stacks';
import { SwipeActions } from '@/kit/swipe-actions';
import { Toggle } from '@/kit/toggle';
import { usePendingSignIn, useSignInWatch } from '@/store/browser-sign-in';
import { problemOf, type InstalledItem } from '@/store/installed-items';
import { KIND_LABELS } from '@/store/kinds';

type Act = (item: InstalledItem) => void;

interface InstalledRowProps {
  item: InstalledItem;
  onToggle: (item: InstalledItem, enabled: boolean) => void;
  onSignIn: Act;
  onRemove: Act;
  /**
   * Without it the row has no leading swipe, even if the item allows another account.
   */
  onAddAccount?: Act;
  /** Opens the item's own page. */
  onOpen?: Act;
}

/** One installed thing with its switch, or with a button while it has to be signed in to. */
export const InstalledRow = memo(function InstalledRow(props: InstalledRowProps) {
  const { item, onToggle, onRemove, onAddAccount, onOpen } = props;
  const { danger, primary } = useColors();
  const { key, signIn, connected, expired, enabled, name, anotherAccount } = item;
  // Hooks can't be skipped, so an item without sign-in passes null. The second argument asks for
  // both flags, since a connection that has expired isn't a finished sign-in.
  useSignInWatch(signIn ? key : null, connected && !expired);
  // A page to open or an action to take needs a press target of its own, which a row that is one
  // big switch can't give.
  const isPlain = !onOpen && !problemOf(item, false)?.action;
  return (
    <SwipeActions>
      {isPlain ? (
        <Toggle isOn={enabled} onIsOnChange={(next) => onToggle(item, next)} modifiers={[accessibilityLabel(name)]}>
          <ItemLabel item={item} opens={false} />
        </Toggle>
      ) : (
        <Controls {...props} />
      )}
      {anotherAccount && onAddAccount && (
        <SwipeActions.Actions edge="leading">
          <Button
            label="Add account"
            systemImage="person.crop.circle.badge.plus"
            onPress={() => onAddAccount(item)}
            modifiers={[tint(primary)]}
          />
        </SwipeActions.Actions>
      )}
      <SwipeActions.Actions edge="trailing">
        <Button
          role="destructive"
          label="Remove"
          systemImage="trash.fill"
          onPress={() => onRemove(item)}
          modifiers={[tint(danger)]}
        />
      </SwipeActions.Actions>
    </SwipeActions>
  );
});

/**
 * These two stand outside the component so that they are the same objects in every render.
 */
const WIDE = [frame({ maxWidth: Infinity })];
const NO_ACTIONS: [] = [];

/** A row of several controls. What a swipe leads to belongs to its words then: the row itself is nothing to press. */
function Controls({ item, onToggle, onSignIn, onOpen }: InstalledRowProps) {
  const styles = useStyles();
  // Read here, above the provider that hands an empty list to the controls inside. The actions are
  // then spread on the words alone, so they aren't offered again by the switch or the button.
  const actions = useRowActions();
  // Compared by key, so the button is busy in the one row whose sign-in is under way.
  const isSigningIn = usePendingSignIn() === item.key;
  // While there is an action, its button replaces the switch: the item can't be turned on or off
  // here until the problem is gone.
  const action = problemOf(item, onOpen !== undefined)?.action;
  // Made once for both branches below, which differ in whether the words can be pressed.
  const label = <ItemLabel item={item} opens={onOpen !== undefined} />;
  return (
    <RowActionsContext value={NO_ACTIONS}>
      <HStack spacing={10} modifiers={WIDE}>
        <RNHostView>
          {onOpen ? (
            <Pressable
              {...actions}
              role="button"
              accessibilityHint="Opens it to edit"
              onPress={() => onOpen(item)}
              style={({ pressed }) => pressed && styles.held}
            >
              {label}
            </Pressable>
          ) : (
            <View {...actions} accessible>
              {label}
            </View>
          )}
        </RNHostView>
        {action ? (
          <RowButton label={action} busy={isSigningIn} onPress={() => onSignIn(item)} />
        ) : (
          <Toggle
            label={item.name}
            isOn={item.enabled}
            onIsOnChange={(next) => onToggle(item, next)}
            modifiers={[labelsHidden()]}
          />
        )}
        {onOpen && (
          <RNHostView matchContents>
            {/* The words say the same to assistive technology. */}
            <Pressable aria-hidden tabIndex={-1} onPress={() => onOpen(item)} style={styles.way}>
              <Image systemName="chevron.right" size={14} color={styles.note.color} />
            </Pressable>
          </RNHostView>
        )}
      </HStack>
    </RowActionsContext>
  );
}

/**
 * The second line names the account while it is connected, and otherwise the kind of item. A
 * problem follows after a dot, in the danger color when it is a bad one.
 */
function ItemLabel({ item, opens }: { item: InstalledItem; opens: boolean }) {
  const styles = useStyles();
  const { name, account, connected, kind } = item;
  const problem = problemOf(item, opens);
  return (
    <View style={styles.label}>
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      <Text numberOfLines={3} style={styles.note}>
        {account && connected ? account : KIND_LABELS[kind]}
        {problem && <Text style={problem.bad && styles.bad}>{` · ${problem.text}`}</Text>}
      </Text>
    </View>
  );
}

/**
 * In `way`, each negative margin takes back the padding on its side: 16 above and below, 8 on the
 * left. The chevron gets a larger area to press while the row keeps its size.
 */
const useStyles = createThemedStyles((colors) => ({
  // A long name ends where the switch begins.
  label: { maxWidth: '100%', gap: 2 },
  held: { opacity: 0.6 },
  // Reaches up to the card's edge.
  way: { paddingVertical: 16, paddingLeft: 8, paddingRight: ROW_INSET, marginVertical: -16, marginLeft: -8, marginRight: -ROW_INSET },
  name: { fontSize: 17, lineHeight: 22, color: colors.foreground },
  note: { fontSize: 15, lineHeight: 20, color: colors.foregroundMuted },
  bad: { color: colors.danger },
}));
