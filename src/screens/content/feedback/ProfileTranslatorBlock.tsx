/*
 * Lists the interpreters that the user has blocked and lets them add or remove entries. The list
 * is derived from the user details in the store, so there is no local copy to keep in step. Adding
 * goes through the selection scene, which receives a callback that blocks the chosen person;
 * removing starts from the button in each row. Closing opens the profile instead of stepping back.
 */
import { StyleSheet, View } from 'react-native';
import {
  BarButton,
  Header,
  ignoreDoubleTap,
  LightBoxModal,
  QuietButton,
  RecordList,
  SceneFrame,
  Spinner,
  Text,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit';
import type { Person } from '@/store/translators';
import { user } from '@/store/user';
import { blockedBy } from '@/store/user/blocking';
import type { Blocked } from '@/store/user/records';
import { useBlockInterpreter } from './useBlockInterpreter';

const renderBlocked = (entry: Blocked) => <BlockedRow entry={entry} />;

export function ProfileTranslatorBlock() {
  // The two flags drive different signs: `isFetching` marks the list as loading, and `isBusy`
  // shows the spinner over the scene.
  const { details, isFetching, isBusy } = useStore((state) => ({
    details: state.user.userDetails,
    isFetching: state.user.isFetching,
    isBusy: state.user.loading,
  }));
  const { getUserDetails } = useActions(user);
  const { routeChange } = useActions(app);
  const block = useBlockInterpreter();
  // `void` discards the result, so the hook and the list get a plain function that returns
  // nothing.
  const load = () => void getUserDetails();
  useLoadOnReturn(load);

  const leave = () => Router.open('profile');
  const openSelection = () => {
    // The selection arrives as an array even for a single choice, so the first element is taken.
    // An empty array leaves `chosen` undefined, and the action is logged without blocking anyone.
    const selectionsHandler = ([chosen]: Person[]) => {
      CrashReporter.logScreenWithAction('Block Translator');
      if (chosen) block(chosen.id);
    };
    Router.open('selectTranslators', { pageParam: { type: 'single', selectionsHandler } });
    routeChange('');
  };

  // Details that aren't loaded yet count as an empty object, which keeps `blockedBy` from
  // receiving null. `useLoadFailure` is a hook called inside the markup, so this part must run on
  // every render, with no early return before it.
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

/**
 * Unblocking uses the id of the entry, not that of the interpreter inside it. For an entry with id
 * 9 and a translator with id 202, 9 is passed on.
 */
const BlockedRow = ({ entry }: { entry: Blocked }) => {
  const { unBlockTranslator } = useActions(user);
  const unblock = () => {
    CrashReporter.logScreenWithAction('Unblock Translator');
    ignoreDoubleTap();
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
 * The name starts from a width of 150 and takes up spare room. In a row 320 wide, 320 − 32 − 12 −
 * 150 = 126 is left for the button; a wider one wraps onto the next line.
 */
const styles = StyleSheet.create({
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
});
