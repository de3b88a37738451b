import { StyleSheet, View } from 'react-native';
import { Config } from '@/core/config';
import { preventLineBreaks } from '@/core/lineBreaks';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { centeredFrame } from '../basics/centeredContent';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text, useIsShortScreen } from '../basics/Text';

type Props = {
  title: string;
  message?: string | null;
  onOpen: () => void;
  onClose: () => void;
};

const titleColor = Config.THEME_CRITICAL_MESSAGE_TITLE_COLOR;

/** The urgent announcement: on short screens, only a line with its title. */
export const UrgentInfoBox = (props: Props) =>
  useIsShortScreen() ? <TitleLine {...props} /> : <WholeBox {...props} />;

const TitleLine = ({ title, onOpen, onClose }: Props) => (
  <View style={styles.box}>
    <View style={styles.line}>
      <PressArea onPress={onOpen} style={styles.lineBody}>
        <Icon name="ios-warning-outline" size={24} color={titleColor} />
        <Text tag="h5" numberOfLines={1} ellipsizeMode="tail" style={styles.lineTitle}>
          {title}
        </Text>
        <Text tag="h6" style={styles.readMore}>
          {get('READ_MORE')}
        </Text>
      </PressArea>
      <PressArea
        accessibilityLabel={get('CLOSE_MESSAGE')}
        onPress={onClose}
        style={styles.lineClose}
      >
        <Icon name="ios-close" size={30} color={titleColor} />
      </PressArea>
    </View>
  </View>
);

const WholeBox = ({ title, message, onOpen, onClose }: Props) => (
  <View style={styles.box}>
    <View style={centeredFrame}>
      <PressArea onPress={onOpen} style={styles.body}>
        <Icon name="ios-warning-outline" size={moderateScale(50)} color={titleColor} />
        <View style={styles.texts}>
          <Text tag="h5" style={styles.title}>
            {title}
          </Text>
          <Text tag="h5" style={styles.message}>
            {message ? `${message} ` : ''}
            <Text tag="h6" style={styles.readMore}>
              {preventLineBreaks(get('READ_MORE'))}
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
  </View>
);

const styles = StyleSheet.create({
  box: { backgroundColor: Config.THEME_CRITICAL_MESSAGE_MAIN_COLOR },
  line: { ...centeredFrame, flexDirection: 'row', alignItems: 'center' },
  lineBody: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingLeft: 14,
  },
  lineTitle: { flex: 1, fontFamily: theme.fonts.bold, color: titleColor },
  lineClose: { width: 48, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  body: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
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
