import { StyleSheet, View } from 'react-native';
import { Config } from '@/core/config';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from './Icon';
import { PressArea } from './PressArea';
import { Text } from './Text';

type Props = {
  title: string;
  message?: string | null;
  onOpen: () => void;
  onClose: () => void;
};

const titleColor = Config.THEME_CRITICAL_MESSAGE_TITLE_COLOR;

/** The agency's urgent announcement, until the user closes it. */
export const UrgentInfoBox = ({ title, message, onOpen, onClose }: Props) => (
  <View style={styles.box}>
    <PressArea onPress={onOpen} style={styles.body}>
      <Icon name="ios-warning-outline" size={moderateScale(50)} color={titleColor} />
      <View style={styles.texts}>
        <Text tag="h5" style={styles.title}>
          {title}
        </Text>
        <Text tag="h5" style={styles.message}>
          {message ? `${message} ` : ''}
          <Text tag="h6" style={styles.readMore}>
            {/* The link stays on one line. */}
            {get('READ_MORE').replaceAll(' ', '\u00a0')}
          </Text>
        </Text>
      </View>
    </PressArea>
    <PressArea onPress={onClose} style={styles.close}>
      <Text tag="h6" style={styles.closeText}>
        {get('CLOSE_MESSAGE')}
      </Text>
      <Icon name="ios-close" size={moderateScale(45)} color={titleColor} />
    </PressArea>
  </View>
);

const styles = StyleSheet.create({
  box: { backgroundColor: Config.THEME_CRITICAL_MESSAGE_MAIN_COLOR },
  body: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    // The close button lies in the room above.
    paddingTop: moderateScale(40),
    paddingBottom: 14,
  },
  texts: { flex: 1 },
  title: { fontFamily: theme.fonts.bold, color: titleColor, marginBottom: moderateScale(10) },
  message: {
    fontFamily: theme.fonts.regular,
    color: Config.THEME_CRITICAL_MESSAGE_SECOND_COLOR,
  },
  readMore: {
    fontFamily: theme.fonts.regular,
    color: Config.THEME_CRITICAL_MESSAGE_READMORE_COLOR,
    textDecorationLine: 'underline',
  },
  close: {
    position: 'absolute',
    top: 0,
    right: 4,
    flexDirection: 'row',
    alignItems: 'center',
  },
  closeText: {
    fontFamily: theme.fonts.regular,
    color: Config.THEME_CRITICAL_MESSAGE_SECOND_COLOR,
  },
});
