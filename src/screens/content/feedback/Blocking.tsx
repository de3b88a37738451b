/*
 * Shows a customer the interpreters they have blocked, with ways to block another and to unblock
 * one, and has a separate scene that asks about a single interpreter. Both scenes block through
 * one hook, which adds the signed-in customer's id. The list isn't kept here: it is derived from
 * the user details in the store, which are loaded on return to the scene and on refresh. The
 * `loading` flag of the user state drives the spinner in both scenes.
 */
import { StyleSheet, View } from 'react-native';
import {
  BarButton,
  centeredContent,
  Header,
  LightBoxModal,
  List,
  ListItem,
  QuietButton,
  RecordList,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { clientName } from '@/core/http/api';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit';
import type { Person } from '@/store/translators';
import { user } from '@/store/user';
import { blockedBy } from '@/store/user/blocking';
import type { Blocked, Id } from '@/store/user/records';

/**
 * Returns a function that blocks an interpreter for the signed-in customer. It takes the id of the
 * interpreter's account.
 */
function useBlocking() {
  // Read from the store at each render, so the returned function acts for the account that was
  // signed in when its component last rendered.
  const customerId = useStore((state) => state.user.userDetails?.id);
  const { blockTranslator } = useActions(user);
  return (interpreterId: Id) =>
    blockTranslator({
      customer_id: customerId,
      translator_id: interpreterId,
      customer_type: 'users',
      created_via: clientName,
    });
}

/**
 * Defined outside the component, so the list gets the same function at each render. The row is a
 * component of its own because it calls a hook.
 */
const renderBlocked = (entry: Blocked) => <BlockedRow entry={entry} />;

/** The interpreters whom a customer has blocked. */
export function ProfileTranslatorBlock() {
  // The two flags are shown apart: `isFetching` belongs to the list, `isBusy` to the spinner over
  // the scene.
  const { details, isFetching, isBusy } = useStore((state) => ({
    details: state.user.userDetails,
    isFetching: state.user.isFetching,
    isBusy: state.user.loading,
  }));
  const { getUserDetails } = useActions(user);
  const { routeChange } = useActions(app);
  const block = useBlocking();
  const load = () => void getUserDetails();
  useLoadOnReturn(['profileTranslatorBlock'], load);

  // Names the profile instead of going one step back, so the close button, the back button and
  // Escape end up there however the scene was reached.
  const leave = () => Router.open('profile');
  const openSelection = () => {
    // The selection arrives as an array even though only one person can be chosen. If it is empty,
    // `chosen` is undefined and nobody is blocked.
    const selectionsHandler = ([chosen]: Person[]) => {
      CrashReporter.logScreenWithAction('Block Translator');
      if (chosen) block(chosen.id);
    };
    // The handler travels as a scene parameter and keeps the `block` of the render in which the
    // button was pressed.
    Router.open('selectTranslators', { pageParam: { type: 'single', selectionsHandler } });
    routeChange('');
  };

  // `useLoadFailure` is a hook although it stands among the props, so this part must run at each
  // render: an early return above it would break the order of hooks. Until the details are there,
  // `blockedBy` works on an empty object.
  return (
    <LightBoxModal onEscape={leave}>
      <SceneFrame showHeaderBar={false} onPressedBack={leave}>
        <Header
          title={get('MANAGE_BLOCKED_INTERPRETERS')}
          titleTag="h2"
          leftBarButtonComponent={() => <BarButton icon="close" label="CLOSE" onPress={leave} />}
          rightBarButtonComponent={() => (
            <BarButton icon="add" label="ADD" onPress={openSelection} />
          )}
        />
        <RecordList
          items={blockedBy(details ?? {})}
          renderItem={renderBlocked}
          isLoading={isFetching}
          onRefresh={load}
          error={useLoadFailure('USER_GET_USER_DETAILS')}
          emptyText={get('NO_DATA')}
          emptyIcon="people-outline"
        />
        <Spinner visible={isBusy} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const BlockedRow = ({ entry }: { entry: Blocked }) => {
  const { unBlockTranslator } = useActions(user);
  const unblock = () => {
    CrashReporter.logScreenWithAction('Unblock Translator');
    // Unblocking goes by the id of the entry, not by that of the interpreter in it. It therefore
    // works even if `entry.translator` is missing and the name stays empty.
    unBlockTranslator(entry.id);
  };
  return (
    <View style={styles.row}>
      <Text tag="h3" style={[styles.name, styles.blocked]}>
        {entry.translator?.name}
      </Text>
      <QuietButton size="default" iconName="checkmark" title={get('UNBLOCK')} onPress={unblock} />
    </View>
  );
};

/**
 * `id` is only displayed; `translator_id` is the one that goes to `block`.
 */
type Interpreter = { id: number; translator_id: Id; name?: string | null; email?: string | null };

/** Asks whether to block an interpreter. No part of the app opens this scene. */
export function FeedbackBlock({ translator }: { translator: Interpreter }) {
  const isBusy = useStore((state) => state.user.loading);
  const block = useBlocking();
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
              // The scene closes right after the call, without waiting for its outcome.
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

/**
 * In a row 320 wide, 288 remain inside the padding. The name claims 150 and the gap 12, so a
 * button of up to 126 fits beside it.
 */
const styles = StyleSheet.create({
  // The button wraps below a long name.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    minHeight: 64,
    paddingHorizontal: 16,
    paddingVertical: 8,
    columnGap: 12,
    borderBottomWidth: 1,
    borderColor: theme.colors.grey,
  },
  blocked: { flexGrow: 1, flexShrink: 1, flexBasis: 150 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  page: { ...centeredContent, padding: 16 },
  question: { marginVertical: 20, textAlign: 'center', color: theme.colors.dusky },
});
