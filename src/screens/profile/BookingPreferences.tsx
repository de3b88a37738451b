/*
 * Lets an interpreter block customer types and municipalities, in two lists that fold open.
 * Opening the screen loads the profile and the municipalities into the store, and both lists are
 * drawn from there. A change is never kept locally: a list reports its complete new selection,
 * which is saved through `updateProfileSetting` and shows up when the store changes. Customer
 * types are converted to pairs with a language on the way out, municipalities are sent as plain
 * ids.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import {
  chooseSome,
  centeredContent,
  EmptyState,
  LoadFailure,
  SceneFrame,
  SectionHeader,
  Spinner,
  StrongButton,
  Text,
  TrashButton,
  useLoadFailure,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { clientName } from '@/core/http/api';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useActions, useStore } from '@/store/kit/useStore';
import type { CustomerTypeOfLanguage } from '@/store/languages/service';
import { user as userModule } from '@/store/user';
import { isEmployed } from '@/store/user/employment';
import type { Id, User } from '@/store/user/records';

type Choice = { id: Id; name: string };

/** The customer types and municipalities for which an interpreter doesn't work. */
export function BookingPreferences() {
  // `isBusy` joins two flags, so the spinner stays up until both the saving and the fetching are
  // over.
  const { userDetails, customerTypes, municipalities, isBusy } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    customerTypes: user.customerTypes as Choice[],
    municipalities: user.municipalities as Choice[],
    isBusy: user.loading || user.isFetching,
  }));
  const { initProfile, getMunicipalites, updateProfileSetting } = useActions(userModule);
  // Each list has its own error, because the two loads can fail independently. Retrying either
  // list repeats both loads.
  const typesError = useLoadFailure('USER_INIT_PROFILE');
  const municipalitiesError = useLoadFailure('USER_GET_MUNICIPALITIES');
  const load = () => {
    initProfile();
    getMunicipalites();
  };
  // An effect event can be called from the effect without being one of its dependencies, so the
  // load runs on mount and not again on each render.
  const start = useEffectEvent(load);
  useEffect(() => start(), []);

  // Employed interpreters can't block anything: the agency decides for whom they work.
  const saveUnlessEmployed = (reason: TextKey, change: Record<string, unknown>) => {
    // Reads the store at the time of the press, not the values of the last render, so a status
    // that has just changed counts. `change` is spread last in the saved object, so its fields
    // would win over the others.
    if (isEmployed(AppStore.getState().user))
      showAlert(get('CAN_NOT_BE_BLOCKED'), get(reason), [{ text: get('CLOSE'), style: 'cancel' }]);
    else updateProfileSetting({ shown: userDetails, created_via: clientName, ...change });
  };

  return (
    <SceneFrame>
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={<RefreshControl refreshing={false} onRefresh={load} />}
      >
        <BlockList
          title={get('BLOCK_CUSTOMER_TYPE')}
          addTitle={get('ADD_CUSTOMER_TYPE')}
          pickerTitle={get('CUSTOMER_TYPES')}
          choices={customerTypes}
          blockedIds={idsIn(userDetails?.disallowed_customer_types, 'customer_type_id')}
          error={typesError}
          onRetry={load}
          onChange={(ids) =>
            saveUnlessEmployed('CUSTOMER_TYPE_CAN_NOT_BE_BLOCKED_BY_EMPLOYED_INTERPRETER', {
              disallowed_customer_types: toTypesByLanguage(ids, userDetails),
            })
          }
        />
        <BlockList
          title={get('BLOCK_MUNICIPALITY')}
          addTitle={get('ADD_MUNICIPALITY')}
          pickerTitle={get('MUNICIPALITY')}
          choices={municipalities}
          blockedIds={idsIn(userDetails?.black_listed_municipalities, 'municipality_id')}
          error={municipalitiesError}
          onRetry={load}
          onChange={(ids) =>
            saveUnlessEmployed('CUSTOMER_MUNICIPALITY_CAN_NOT_BE_BLOCKED_BY_EMPLOYED_INTERPRETER', {
              translator_data: { blacklisted_municipalities: ids },
            })
          }
        />
      </ScrollView>
      {/*
       * Block the screen while saving: each request sends the whole list, so the next change must
       * start from the saved one.
       */}
      <Spinner visible={isBusy} />
    </SceneFrame>
  );
}

/**
 * Returns the ids in one field of the saved entries as text. Undefined means "not known yet",
 * while null means "nothing blocked" and gives an empty list; `BlockList` treats the two
 * differently.
 */
const idsIn = (entries: Record<string, Id | null>[] | null | undefined, field: string) => {
  // The profile in the response to a sign-in lacks this list: return undefined until the complete
  // profile is loaded.
  if (entries === undefined) return undefined;
  // Ids become text here and in `BlockList`, so that 180 and "180" count as the same one.
  return (entries ?? []).filter(hasFields).map((entry) => String(entry[field]));
};

/**
 * Converts blocked customer types to pairs of type and language; `null` stands for all languages.
 * Types that were already blocked keep their languages.
 */
const toTypesByLanguage = (ids: Id[], user: User | null): CustomerTypeOfLanguage[] => {
  // The pairs from the loaded profile, from before this change. One type can occur in several
  // pairs, one for each language.
  const savedPairs: Partial<CustomerTypeOfLanguage>[] = user?.disallowed_customer_types ?? [];
  // Returns the languages saved for a type. A pair without a language gives null, so a type
  // blocked for all languages returns [null], and one that wasn't blocked returns an empty list.
  const savedLanguagesOf = (id: Id) =>
    savedPairs
      .filter((pair) => String(pair?.customer_type_id) === String(id))
      .map(({ language_id = null }) => language_id);
  // The set drops repeated languages, which would otherwise give repeated pairs; entries without a
  // language id are left out first.
  const ownLanguages = new Set<Id>(
    user?.languages?.map((each) => each?.language_id).filter(Boolean),
  );
  // New types follow the pattern of the types that remain selected: if at least one is blocked for
  // a certain language, a new one is blocked for each of the interpreter's languages. Without
  // known languages this is false, as an empty list would make the new type disappear from the
  // result.
  const blocksByLanguage = ownLanguages.size > 0 && ids.flatMap(savedLanguagesOf).some(Boolean);
  const languagesOfNewType = blocksByLanguage ? [...ownLanguages] : [null];

  return ids.flatMap((customer_type_id) => {
    // Take saved pairs (1, 3) and (2, null), own languages 3 and 7, and the new selection 1, 2, 3.
    // Type 1 keeps 3 and type 2 keeps null. Type 3 has nothing saved and gets both languages, so
    // the result is (1, 3), (2, null), (3, 3) and (3, 7).
    const savedLanguages = savedLanguagesOf(customer_type_id);
    const languages = savedLanguages.length ? savedLanguages : languagesOfNewType;
    return languages.map((language_id) => ({ customer_type_id, language_id }));
  });
};

/**
 * The list holds no selection of its own: what is blocked comes in through `blockedIds`, and
 * changes go out through `onChange`.
 */
type BlockListProps = {
  title: string;
  addTitle: string;
  pickerTitle: string;
  choices: Choice[];
  /** Undefined until the profile is loaded. */
  blockedIds: string[] | undefined;
  error?: string;
  onRetry: () => void;
  /** Called with the complete list after each change. */
  onChange: (ids: Id[]) => void;
};

/**
 * One section that folds open. It shows either the blocked choices with a button to add more, or
 * the load failure view as long as its data is incomplete.
 */
const BlockList = ({
  title,
  addTitle,
  pickerTitle,
  choices,
  blockedIds,
  error,
  onRetry,
  onChange,
}: BlockListProps) => {
  const [isOpen, setOpen] = useState(false);
  // Holds the same objects as `choices`, in the order of `choices`. The trash button relies on
  // this when it compares by identity.
  const selected = choices.filter(({ id }) => blockedIds?.includes(String(id)));
  // Both parts are needed before anything may change. Each save sends the whole list, so a
  // selection made from missing choices or an unknown profile would overwrite what is blocked on
  // the server.
  const isLoaded = choices.length > 0 && !!blockedIds;
  // Serves both the trash button and the picker; each passes the complete new selection.
  const change = (chosen: Choice[]) => onChange(chosen.map(({ id }) => id));

  return (
    <View>
      <SectionHeader icon="ban" title={title} isOpen={isOpen} onPress={() => setOpen(!isOpen)} />
      {isOpen && !isLoaded && <LoadFailure reason={error} onRetry={onRetry} />}
      {isOpen && isLoaded && (
        <View style={styles.content}>
          {selected.map((choice) => (
            <View key={choice.id} style={styles.row}>
              <Text tag="h3" style={styles.name}>
                {choice.name}
              </Text>
              <TrashButton
                name={choice.name}
                onPress={() => change(selected.filter((each) => each !== choice))}
              />
            </View>
          ))}
          {!selected.length && <EmptyState icon="folder-open-outline" text={get('NO_DATA')} />}
          <StrongButton
            iconName="add"
            iconPosition="center"
            title={addTitle}
            containerStyle={styles.add}
            onPress={() => chooseSome(choices, selected, change, { title: pickerTitle })}
          />
        </View>
      )}
    </View>
  );
};

/**
 * Read by the components at render time and by the styles below at load time, so it must stay
 * above them.
 */
const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  content: { paddingBottom: 20 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingLeft: 56,
    paddingRight: 8,
  },
  name: { flex: 1, color: colors.dusky, fontFamily: fonts.regular },
  add: { marginTop: 16, marginHorizontal: 20 },
});
