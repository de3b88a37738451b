import { useEffect, useReducer, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { preventLineBreaks } from '@/core/lineBreaks';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { blogs as blogsModule } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { useSceneEvent } from '../basics/inFront';
import { PressArea } from '../basics/PressArea';
import { Text, useIsShortScreen } from '../basics/Text';
import { notifyOverlayClosed, useJustOpened } from '../overlays/doubleTaps';

type Props = {
  title: string;
  message?: string | null;
  onOpen: () => void;
  onClose: () => void;
};

const titleColor = Config.THEME_CRITICAL_MESSAGE_TITLE_COLOR;

/** The urgent announcement, shown until the user closes it. */
export const UrgentInfoBox = (props: Props) =>
  useIsShortScreen() ? <UrgentLine {...props} /> : <UrgentBox {...props} />;

/** A single line for short screens. Pressing it opens the whole announcement. */
const UrgentLine = ({ title, onOpen, onClose }: Props) => (
  <View style={[styles.box, styles.line]}>
    <PressArea onPress={onOpen} style={styles.short}>
      <Icon name="ios-warning-outline" size={24} color={titleColor} />
      <Text tag="h5" numberOfLines={1} ellipsizeMode="tail" style={styles.shortTitle}>
        {title}
      </Text>
      <Text tag="h6" style={styles.readMore}>
        {get('READ_MORE')}
      </Text>
    </PressArea>
    <PressArea accessibilityLabel={get('CLOSE_MESSAGE')} onPress={onClose} style={styles.closeLine}>
      <Icon name="ios-close" size={30} color={titleColor} />
    </PressArea>
  </View>
);

const UrgentBox = ({ title, message, onOpen, onClose }: Props) => (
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
);

/** The announcement only moves above the title bar after this time without touches, in ms. */
const QUIET_MS = 3000;

/**
 * Places the urgent announcement on a screen. If it was loaded before the screen opened, it is
 * above the title bar. If it arrives later, it first covers the content: moving the layout could
 * make the user press the wrong button.
 */
export function useUrgentInfo(isHidden: boolean) {
  const { urgentInfo, isClosed } = useStore(({ blogs }) => ({
    urgentInfo: blogs.urgentInfo,
    isClosed: blogs.isUrgentInfoClosed,
  }));
  const { setIsUrgentInfoClosed } = useActions(blogsModule);
  const isShown = !isHidden && hasFields(urgentInfo) && !isClosed;
  const [isAbove, setAbove] = useState(isShown);
  if (isAbove && !isShown) setAbove(false);
  useSceneEvent('focus', () => setAbove(isShown));
  const isWaiting = isShown && !isAbove;
  const [touches, touch] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => {
      setAbove(true);
      // The layout has just moved: ignore presses for a moment.
      notifyOverlayClosed();
    }, QUIET_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, touches]);

  const box = isShown && (
    <UrgentInfoBox
      title={urgentInfo.title}
      message={urgentInfo.critical_message}
      onOpen={() => Router.open('announcementFullView', { blog: urgentInfo })}
      onClose={() => {
        setIsUrgentInfoClosed(true);
        notifyOverlayClosed();
      }}
    />
  );
  return {
    above: isAbove && box,
    over: isWaiting && <CoveringBox>{box}</CoveringBox>,
    /**
     * Pass this to the frame's `onStartShouldSetResponderCapture`. It only records touches, without
     * handling them.
     */
    onTouch: () => {
      if (isWaiting) touch();
      return false;
    },
  };
}

/**
 * The announcement over the content. It ignores presses right after it has appeared: they were
 * meant for the content.
 */
const CoveringBox = ({ children }: { children: ReactNode }) => (
  <View style={[styles.over, useJustOpened() && styles.ignoresPresses]}>{children}</View>
);

/** The colour of the chat bar, and of the status bar while a chat is open. */
export const chatColor = '#4b92f8';

/** A bar that leads back to an open support chat. */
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
  over: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1 },
  ignoresPresses: { pointerEvents: 'none' },
  box: { backgroundColor: Config.THEME_CRITICAL_MESSAGE_MAIN_COLOR },
  line: { flexDirection: 'row', alignItems: 'center' },
  short: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingLeft: 14,
  },
  shortTitle: { flex: 1, fontFamily: theme.fonts.bold, color: titleColor },
  closeLine: { width: 48, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  body: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    // Leaves room for the close button.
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
