/*
 * Lists the interpreter's languages, each with the customer types that are declined for it. The
 * profile and the names of the types come from the store and are requested again when the screen
 * opens. Removing a type sends the remaining pairs directly, whereas other changes are made in a
 * separate picker that starts with the declined types of one language. Nothing is listed until the
 * names are there.
 */
import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  SceneFrame,
  Icon,
  LightBoxModal,
  ListItem,
  LoadFailure,
  QuietButton,
  Spinner,
  Text,
  column,
} from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { languages } from '@/store/languages';
import { user } from '@/store/user';
import { declinedByLanguage, without, type Declined, type Language } from './declined';
import { RemoveMenu } from './RemoveMenu';

/** From which customers an interpreter takes no bookings, language by language. */
export function CustomerTypes() {
  const { userDetails, customerTypes, loading } = useStore((state) => ({
    userDetails: state.user.userDetails,
    customerTypes: state.user.customerTypes,
    loading: state.user.loading,
  }));
  const { initProfile } = useActions(user);
  const { disallowedCustomerTypes } = useActions(languages);
  // The effect event lets the effect run only on mount and still call the current action. `void`
  // drops the action's result, which the effect has no use for.
  const start = useEffectEvent(() => void initProfile());
  useEffect(() => start(), []);

  // Holds the pairs of customer type and language for all languages together. A profile that
  // hasn't been loaded counts as having none.
  const pairs = userDetails?.disallowed_customer_types ?? [];
  // Without their names, the declined types would seem to be none, and the picker would lose them.
  const isLoaded = customerTypes.length > 0;

  // Opens the picker for one language with its current choice. Only the id and the name are passed
  // on, without the `declined` list that the grouped language also carries.
  const choose = ({ id, name }: Language, initialValue: Declined[]) =>
    Router.open('selectCustomerTypes', { initialValue, language: { id, name } });

  // Removing a type starts from `pairs`, not from the declined types of the language on display,
  // because the request carries the list for all languages. Both ids are needed to find the pair:
  // a type declined for two languages must stay declined for the other one. The language row and
  // the button below its types open the same picker.
  return (
    <LightBoxModal>
      <SceneFrame>
        <Text style={styles.explanation}>{get('EXPLAINATION_DISALLOWED_CUSTOMER_TYPE')}</Text>
        <ScrollView contentContainerStyle={styles.column}>
          {!isLoaded && !loading && (
            <LoadFailure reason={get('NETWORK_ERROR')} onRetry={initProfile} />
          )}
          {isLoaded &&
            declinedByLanguage(userDetails?.languages, pairs, customerTypes).map((language) => (
              <View key={language.id} style={styles.language}>
                <ListItem
                  onPress={() => choose(language, language.declined)}
                  listItemContainerStyle={styles.row}
                  renderTitleComponent={() => (
                    <Text tag="h3" style={styles.name}>
                      {language.name}
                    </Text>
                  )}
                  subTitle={get('LANGUAGE')}
                  renderLeftComponent={() => (
                    <Icon name="book" size={24} color={theme.colors.primary} />
                  )}
                />
                {language.declined.map((type) => (
                  <View key={type.id} style={styles.type}>
                    <Text style={styles.typeName}>{type.name}</Text>
                    <RemoveMenu
                      name={type.name}
                      onRemove={() =>
                        disallowedCustomerTypes(
                          { disallowed_customer_types: without(pairs, type.id, language.id) },
                          true,
                        )
                      }
                    />
                  </View>
                ))}
                <View style={styles.manage}>
                  <QuietButton
                    noMargin
                    size="default"
                    iconName="pencil"
                    title={get('MANAGE_DISALLOWED_CUSTOMER_TYPE')}
                    onPress={() => choose(language, language.declined)}
                  />
                </View>
              </View>
            ))}
        </ScrollView>
        <Spinner visible={loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const { colors, fonts, borderColors } = theme;

/**
 * The left margin of `type` sets the declined types in from their language, and `flex: 1` in
 * `typeName` gives a long name the free width, which keeps the remove menu at the right edge.
 */
const styles = StyleSheet.create({
  explanation: {
    paddingVertical: 12,
    paddingHorizontal: 20,
    textAlign: 'center',
    color: colors.dusky,
    backgroundColor: colors.grey,
  },
  column: { ...column, paddingBottom: 24 },
  language: { paddingBottom: 16, borderBottomWidth: 1, borderColor: borderColors.medium },
  row: { minHeight: 64, paddingHorizontal: 16 },
  name: { color: colors.dusky, fontFamily: fonts.bold },
  type: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 44,
    paddingHorizontal: 16,
    marginLeft: 40,
  },
  typeName: { flex: 1, color: colors.primary, fontFamily: fonts.bold },
  manage: { paddingTop: 10, paddingHorizontal: 16 },
});
