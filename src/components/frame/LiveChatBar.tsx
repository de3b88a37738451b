import { StyleSheet } from 'react-native';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

/** The colour of the chat bar, and of the status bar while a chat is open. */
export const chatColor = '#4b92f8';

/**
 * `show` brings the chat that is already open to the front. Don't open a second one: it wouldn't
 * contain the text that the user is typing.
 */
export const currentChat: { show?: () => void } = {};

const showChat = () => (currentChat.show ? currentChat.show() : Router.open('livechat'));

export const LiveChatBar = ({ hidden = false }: { hidden?: boolean }) => {
  const isChatSessionOpen = useStore(({ user }) => user.isChatSessionOpen);
  if (hidden || !isChatSessionOpen) return null;
  return (
    <PressArea hitSlop={2} onPress={showChat} style={styles.bar}>
      <Icon set={FontAwesome} name="exclamation-circle" size={moderateScale(20)} color="#f78e49" />
      <Text style={styles.text}>{get('OPEN_CHAT_SESSION')}</Text>
    </PressArea>
  );
};

const styles = StyleSheet.create({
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
