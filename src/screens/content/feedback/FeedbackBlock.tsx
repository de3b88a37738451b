/*
 * Shows an interpreter's name, id and email in a light box and asks for a yes or no. Yes hands the
 * interpreter to the function from `useBlockInterpreter` and then leaves the scene; No and the
 * escape of the light box just leave it. The spinner follows the `loading` flag of the user store,
 * so this component keeps no state of its own.
 */
import { StyleSheet, View } from 'react-native';
import {
  centeredContent,
  LightBoxModal,
  List,
  ListItem,
  QuietButton,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
} from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit';
import type { Id } from '@/store/user/records';
import { useBlockInterpreter } from './useBlockInterpreter';

/**
 * Carries two ids that must not be mixed up: `id` is what the list displays, while `translator_id`
 * is what blocking uses. With `id` 31 and `translator_id` 5, the screen shows 31 and the block is
 * made for 5.
 */
type Interpreter = { id: number; translator_id: Id; name?: string | null; email?: string | null };

/** Asks whether to block an interpreter. No part of the app opens this scene. */
export function FeedbackBlock({ translator }: { translator: Interpreter }) {
  const isBusy = useStore((state) => state.user.loading);
  const block = useBlockInterpreter();
  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame>
        <View style={styles.page}>
          <List hideBulletIcon headerTitle={get('USER_INFORMATION')}>
            <ListItem
              title={translator.name ?? ''}
              subTitle={`User Id: ${translator.id}`}
              listItemTitleStyle={styles.name}
            />
            <ListItem
              title={translator.email ?? ''}
              subTitle={get('EMAIL_ADDRESS')}
              listItemTitleStyle={styles.name}
            />
          </List>
          <Text tag="h3" style={styles.question}>
            {get('FEEDBACK_BLOCK_QUESTION')}
          </Text>
          <StrongButton
            title="Yes"
            onPress={() => {
              // Nothing waits for the block here: the scene is popped straight afterwards,
              // whatever becomes of the request.
              block(translator.translator_id);
              Router.pop();
            }}
          />
          <QuietButton title="No" onPress={Router.pop} />
        </View>
        <Spinner visible={isBusy} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  page: { ...centeredContent, padding: 16 },
  question: { marginVertical: 20, textAlign: 'center', color: theme.colors.dusky },
});
