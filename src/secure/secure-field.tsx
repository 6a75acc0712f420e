import { StyleSheet, View } from 'react-native';

import { AnswerTile } from '@/controls/answer-tile';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { SwapFace } from '@/controls/swap-face';
import type { Outcome } from '@/foundation/backend/outcome';

import type { Claim, Field } from './field-map';
import { useSecureFields } from './fields-provider';
import { placeLine, type SecureKind } from './secure-ask';
import { SecureForm } from './secure-form';
import { useSecureAnswers } from './use-secure-answers';

const ENTERED: Record<SecureKind, string> = {
  login: 'Sign-in entered',
  username: 'Username entered',
  password: 'Password entered',
  code: 'Code entered',
  secret: 'Entered',
};

/** A place in a reply where the person types something private, or what came of it. */
export function SecureField({ field: { ask, outcome } }: { field: Field }) {
  const thread = useSecureFields();
  const answers = useSecureAnswers();
  if (!thread) return null;

  const claiming = async (claim: Claim, work: () => Promise<Outcome>) => {
    thread.claim(ask.id, claim);
    const result = await work();
    if (!result.ok) thread.fail(ask.id);
    return result;
  };

  const tile = (
    <AnswerTile
      name={placeLine(ask)}
      value={outcome === 'entered' ? ENTERED[ask.kind] : outcome === 'declined' ? 'Not entered' : 'Closed'}
      quiet={outcome !== 'entered'}
    />
  );
  // Another ask in the same place gets a form of its own.
  return (
    <View key={ask.id} style={styles.card}>
      <SwapFace face={outcome === 'open' ? 'form' : 'tile'}>
        {(face) =>
          face === 'tile' ? (
            tile
          ) : (
            <SecureForm
              ask={ask}
              leaving={outcome !== 'open'}
              note={`Typed into the page on ${ask.device}. Not kept in this chat.`}
              onSend={(text) => claiming('entered', () => answers.answer(ask, text))}
              onDecline={() => claiming('declined', () => answers.decline(ask))}
            />
          )
        }
      </SwapFace>
    </View>
  );
}

const styles = StyleSheet.create({ card: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH } });
