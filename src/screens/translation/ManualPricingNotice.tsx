import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { Config } from '@/core/config';
import { openAddress } from '@/core/openAddress';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

const openContact = () => openAddress(Config.CONTACT_URL ?? '');

/** Says that the agency will come back with a price. */
export const ManualPricingNotice = () => (
  <View style={styles.box}>
    <Icon name="information-circle-outline" size={22} color={theme.colors.primary} />
    <View style={styles.words}>
      <Text style={styles.text}>{get('THANK_YOU_FOR_REQUESTING_PRICE_QUOTE_ESTIMATION')}</Text>
      <PressArea role="link" onPress={openContact} style={styles.contact}>
        <Text style={styles.text}>
          {`${get('IF_YOU_HAVE_QUESTION')}  `}
          <Text style={styles.link}>{get('CONTACT_US')}</Text>
        </Text>
      </PressArea>
    </View>
  </View>
);

const { colors } = theme;

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  words: { flex: 1, gap: 4 },
  text: { color: colors.darkGray },
  contact: { minHeight: 44, justifyContent: 'center' },
  link: { color: colors.primary, textDecorationLine: 'underline' },
});
