import FontAwesome from '@expo/vector-icons/FontAwesome';
import { StyleSheet, View } from 'react-native';
import { Config } from '@/core/config';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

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

/** Of the bar, and of the safe area around every screen while a chat is open. */
export const chatColor = '#4b92f8';

/** Leads back to a support chat that is still open. */
export const LiveChatBar = ({ hidden = false }: { hidden?: boolean }) => {
  const isChatSessionOpen = useStore(({ user }) => user.isChatSessionOpen);
  if (hidden || !isChatSessionOpen) return null;
  return (
    <PressArea hitSlop={2} onPress={() => Router.open('livechat')} style={styles.bar}>
      <Icon set={FontAwesome} name="exclamation-circle" size={moderateScale(20)} color="#f78e49" />
      <Text style={styles.text}>{get('OPEN_CHAT_SESSION')}</Text>
    </PressArea>
  );
};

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
  bar: {
    minHeight: moderateScale(40),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 16,
    backgroundColor: chatColor,
  },
  text: { flexShrink: 1, color: theme.colors.white, fontFamily: theme.fonts.bold },
});
