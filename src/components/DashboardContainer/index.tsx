import type { ReactNode } from 'react';
import {
  KeyboardAvoidingView,
  StyleSheet,
  View,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import {
  initialWindowMetrics,
  SafeAreaProvider,
  SafeAreaView,
} from 'react-native-safe-area-context';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import { blogs as blogsModule } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';
import { Header } from '../Header';
import {
  barHeight,
  CallProvider,
  LanguageLineCallOverlay,
  minimizeCall,
  useCallForm,
} from '../LanguageLineCallOverlay';
import { chatColor, LiveChatBar } from '../LiveChatBar';
import { UrgentInfoBox } from '../UrgentInfoBox';
import { BackButton, MenuButton } from './BarButton';
import { goBack } from './goBack';
import { useBackKey, useFirstLoads, useTurnedDevice } from './useFrameEvents';

type Props = {
  children?: ReactNode;
  /** A translation key, unless `isTitleTranslationCode` is false. */
  title?: string;
  isTitleTranslationCode?: boolean;
  showHeaderBar?: boolean;
  /** The left button opens the menu; otherwise it leads back. */
  onMenu?: boolean;
  renderRightBarButtonItem?: () => ReactNode;
  titleTag?: HeadingTag;
  titleFontSize?: number;
  titleContainerStyle?: StyleProp<ViewStyle>;
  leftContainerStyle?: StyleProp<ViewStyle>;
  rightContainerStyle?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  hideChatBar?: boolean;
  hideUrgentInfoBox?: boolean;
  /** What the screen does itself instead of going back. */
  onPressedBack?: () => void;
  onPressedDrawer?: () => void;
  /** From here the way back leads to the dashboard; the scene says so. */
  mainScene?: boolean;
};

/** The frame in which the screens of the app are drawn. */
export const DashboardContainer = ({
  children,
  title,
  isTitleTranslationCode = true,
  showHeaderBar,
  onMenu,
  renderRightBarButtonItem,
  titleTag,
  titleFontSize,
  titleContainerStyle,
  leftContainerStyle,
  rightContainerStyle,
  containerStyle,
  hideChatBar,
  hideUrgentInfoBox = false,
  onPressedBack,
  onPressedDrawer,
  mainScene,
}: Props) => {
  const { isChatSessionOpen, urgentInfo, isUrgentInfoClosed } = useStore(({ user, blogs }) => ({
    isChatSessionOpen: user.isChatSessionOpen,
    urgentInfo: blogs.urgentInfo,
    isUrgentInfoClosed: blogs.isUrgentInfoClosed,
  }));
  const { setIsUrgentInfoClosed } = useActions(blogsModule);
  const callForm = useCallForm();
  const back = () => void goBack({ mainScene, onPressedBack });
  const openMenu = () => {
    Router.openDrawer();
    onPressedDrawer?.();
  };
  useFirstLoads(hideUrgentInfoBox);
  useTurnedDevice();
  useBackKey(callForm === 'full' ? minimizeCall : back);

  return (
    <CallProvider>
      {/* Measures the frame itself: above a tab bar there is no edge of the screen to keep free. */}
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        {/* Phones know `aria-hidden` only of plain views. */}
        <View aria-hidden={callForm === 'full'} style={styles.fill}>
          <SafeAreaView
            style={[
              styles.fill,
              { backgroundColor: isChatSessionOpen ? chatColor : theme.colors.primary },
            ]}
          >
            {!hideUrgentInfoBox && hasFields(urgentInfo) && !isUrgentInfoClosed && (
              <UrgentInfoBox
                title={urgentInfo.title}
                message={urgentInfo.critical_message}
                onOpen={() => Router.open('announcementFullView', { blog: urgentInfo })}
                onClose={() => setIsUrgentInfoClosed(true)}
              />
            )}
            <LiveChatBar hidden={hideChatBar} />
            {showHeaderBar && (
              <Header
                title={isTitleTranslationCode && title ? get(title) : title}
                titleTag={titleTag}
                fontSize={titleFontSize}
                centerContainerStyle={titleContainerStyle}
                leftContainerStyle={leftContainerStyle}
                rightContainerStyle={rightContainerStyle}
                leftBarButtonComponent={() =>
                  onMenu ? <MenuButton onPress={openMenu} /> : <BackButton onPress={back} />
                }
                rightBarButtonComponent={renderRightBarButtonItem}
              />
            )}
            {/* Phones lay their keyboard over the screen, and over the field that is typed in. */}
            <KeyboardAvoidingView behavior="padding" style={styles.fill}>
              <View style={[styles.fill, styles.content, containerStyle]}>{children}</View>
            </KeyboardAvoidingView>
            {callForm === 'bar' && <View style={styles.underBar} />}
          </SafeAreaView>
        </View>
        <LanguageLineCallOverlay />
      </SafeAreaProvider>
    </CallProvider>
  );
};

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { backgroundColor: '#ffffff' },
  underBar: { height: barHeight },
});
