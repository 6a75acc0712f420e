/*
 * Redeems a sign-in ticket once it is mounted, with a spinner meanwhile. A refusal is told in an
 * alert and the screen is left on its OK; any other outcome leaves at once.
 */
import { useClerk } from '@clerk/expo';
import { useEffect, useRef } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';

import { useIsThere } from '@/foundation/is-there';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { showAlert } from '@/platform/alert';

import { goBackOr } from '../go-back';
import { signInWithTicket } from '../ticket-sign-in';

/**
 * For developers' own builds, which sign their phone into another account with it. No route may show it: a link from outside
 * could then sign the phone into someone else's account.
 */
export function DevSignInScreen({ ticket }: { ticket: string }) {
  const kit = useClerk();
  const styles = useStyles();
  const { foregroundSoft } = useColors();
  const handled = useRef<string>(undefined);
  const isShown = useIsThere();


  useEffect(() => {
    // The ref holds the last ticket that was sent: an effect that runs again for the same one, say
    // because `kit` changed, does nothing, while a new ticket is still sent.
    if (handled.current === ticket) return;
    handled.current = ticket;

    // Asks at the time of leaving, since the answer or the OK can come after the screen has gone,
    // and going back would then close a different screen.
    const leave = () => {
      if (isShown.current) goBackOr('/');
    };
    void signInWithTicket(kit, ticket).then((outcome) => {
      if (outcome.kind !== 'refused') return leave();
      const { message, code } = outcome;
      showAlert("Couldn't sign in", code ? `${message}\n\n${code}` : message, [{ text: 'OK', onPress: leave }]);
    });
  }, [isShown, kit, ticket]);

  return (
    <View style={styles.screen}>
      <ActivityIndicator aria-hidden color={foregroundSoft} />
      <Text style={styles.words}>Signing in…</Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.xl,
    backgroundColor: colors.background,
  },
  words: { ...typography.body, color: colors.foregroundSoft },
}));
