import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  Icon,
  LightBoxModal,
  ListItem,
  LoadFailure,
  PopupMenu,
  PressArea,
  QuietButton,
  SceneFrame,
  Spinner,
  Text,
} from '@/components';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { languages } from '@/store/languages';
import { shownLanguage, type CustomerTypeOfLanguage } from '@/store/languages/service';
import { user } from '@/store/user';

/**
 * Lists the customer types that the interpreter declines for each language, and lets them change
 * these.
 */
export function ProjectType() {
  const { userDetails, customerTypes, loading } = useStore((state) => ({
    userDetails: state.user.userDetails,
    customerTypes: state.user.customerTypes,
    loading: state.user.loading,
  }));
  const { initProfile } = useActions(user);
  const { disallowedCustomerTypes } = useActions(languages);
  useEffect(() => void initProfile(), [initProfile]);

  const pairs = userDetails?.disallowed_customer_types ?? [];
  // Hide the list until the names of the customer types are loaded. Without them, the picker would
  // open with nothing selected, and saving would delete the user's choice.
  const isLoaded = customerTypes.length > 0;

  const openPicker = ({ id, name }: Language, initialValue: Declined[]) =>
    Router.open('selectCustomerTypes', { initialValue, language: { id, name } });

  return (
    <LightBoxModal>
      <SceneFrame>
        <ScrollView contentContainerStyle={styles.column}>
          <Text style={styles.explanation}>{get('EXPLAINATION_DISALLOWED_CUSTOMER_TYPE')}</Text>
          {!isLoaded && !loading && (
            <LoadFailure reason={get('NETWORK_ERROR')} onRetry={initProfile} />
          )}
          {isLoaded &&
            declinedByLanguage(userDetails?.languages, pairs, customerTypes).map((language) => (
              <View key={language.id} style={styles.language}>
                <ListItem
                  onPress={() => openPicker(language, language.declined)}
                  listItemContainerStyle={styles.row}
                  renderTitleComponent={() => (
                    <Text tag="h3" style={styles.name}>
                      {language.name}
                    </Text>
                  )}
                  subTitle={get('LANGUAGE')}
                  listItemSubTitleStyle={styles.label}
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
                          {
                            shown: userDetails,
                            disallowed_customer_types: withoutPair(pairs, type.id, language.id),
                          },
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
                    onPress={() => openPicker(language, language.declined)}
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

type Props = { name: string; onRemove: () => void };

const RemoveMenu = ({ name, onRemove }: Props) => (
  <PopupMenu
    width={220}
    label={`${get('REMOVE')} ${name}`}
    trigger={
      <View style={styles.trigger}>
        <Text style={styles.removeText}>{get('REMOVE')}</Text>
        <Icon name="close-circle" size={20} color={theme.textColor.gray} />
      </View>
    }
  >
    {(close) => (
      <View style={styles.menu}>
        <Text style={styles.question}>{get('MODE_OF_TRANSPORT_CONFIRM')}</Text>
        <View style={styles.options}>
          <PressArea
            role="menuitem"
            aria-label={get('YES')}
            style={styles.option}
            onPress={() => {
              close();
              onRemove();
            }}
          >
            <Icon name="checkmark" size={30} color={theme.colors.primary} />
          </PressArea>
          <PressArea role="menuitem" aria-label={get('NO')} style={styles.option} onPress={close}>
            <Icon name="close" size={30} color={theme.colors.danger} />
          </PressArea>
        </View>
      </View>
    )}
  </PopupMenu>
);

type Declined = { id: Id; name: string };
type Language = { id: Id; name: string; declined: Declined[] };

type LanguageOfUser = { language_id?: Id; name?: string };

const isSame = (one: Id | null, other: Id | null) => String(one) === String(other);

/** The interpreter's languages, each with the customer types that are declined for it. */
export const declinedByLanguage = (
  languages: LanguageOfUser[] | null | undefined,
  pairs: CustomerTypeOfLanguage[],
  types: Record<string, any>[],
): Language[] => {
  const byId = new Map<string, Language>();
  for (const { language_id: id, name = '' } of languages ?? [])
    if (id !== undefined && !byId.has(String(id)))
      byId.set(String(id), { id, name: shownLanguage(name), declined: [] });
  for (const { customer_type_id, language_id } of pairs) {
    const declined = byId.get(String(language_id))?.declined;
    const type = types.find(({ id }) => isSame(id, customer_type_id));
    if (type && declined && !declined.some(({ id }) => isSame(id, type.id)))
      declined.push({ id: type.id, name: type.name });
  }
  return [...byId.values()];
};

/**
 * Removes one pair of customer type and language. All others stay, including those with customer
 * types that the screen doesn't show.
 */
export const withoutPair = (pairs: CustomerTypeOfLanguage[], type: Id, language: Id) =>
  pairs
    .filter((pair) => !(isSame(pair.customer_type_id, type) && isSame(pair.language_id, language)))
    .map(({ customer_type_id, language_id }) => ({ customer_type_id, language_id }));

const styles = StyleSheet.create({
  explanation: {
    paddingVertical: 12,
    paddingHorizontal: 20,
    textAlign: 'center',
    color: colors.dusky,
    backgroundColor: colors.grey,
  },
  column: { ...centeredContent, paddingBottom: 24 },
  language: { paddingBottom: 16, borderBottomWidth: 1, borderColor: borderColors.medium },
  row: { minHeight: 64, paddingHorizontal: 16 },
  label: { color: colors.darkGray },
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
  trigger: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44 },
  removeText: { color: theme.colors.darkGray },
  menu: { alignItems: 'center', gap: 8, padding: 12 },
  question: { textAlign: 'center', color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  options: { flexDirection: 'row', alignSelf: 'stretch' },
  option: { flex: 1, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
});
