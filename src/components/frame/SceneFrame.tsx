import {
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  type ComponentProps,
  type ReactNode,
} from 'react';
import {
  KeyboardAvoidingView,
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import { afterPaint } from '@/platform/paint';
import { blogs as blogsModule } from '@/store/blogs';
import { useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { useIsInFront } from '../basics/inFront';
import { CallProvider, LanguageLineCallOverlay, minimizeCall, useCallOverlayMode } from '../call';
import { BAR_HEIGHT } from '../call/callStyles';
import { DoubleTapGuard } from '../overlays/DoubleTapGuard';
import { useBackKey } from '../overlays/keys';
import { FrameArea } from './FrameArea';
import { goBack } from './goBack';
import { BackButton, MenuButton } from './BarButton';
import { Header } from './Header';
import { chatColor, LiveChatBar } from './LiveChatBar';
import { SceneContext } from './sceneContext';
import { useUrgentInfo } from './useUrgentInfo';

/**
 * The frame of a screen. Takes title, menu and Back from `src/app/scenes.tsx`, unless the screen
 * sets them.
 */
export const SceneFrame = (props: ComponentProps<typeof DashboardContainer>) => (
  <DashboardContainer showHeaderBar {...useContext(SceneContext)} {...props} />
);

type Props = {
  children?: ReactNode;
  /** A translation key, unless `isTitleTranslationCode` is false. */
  title?: string;
  isTitleTranslationCode?: boolean;
  showHeaderBar?: boolean;
  /** Replaces the back button by a button that opens the side menu. */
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
  /**
   * Disables Back while a form is being sent, so that the user still has their input if the server
   * rejects it.
   */
  isSending?: boolean;
  /** Called instead of the default back action. */
  onPressedBack?: () => void;
  onPressedDrawer?: () => void;
  /** Whether Back leads to the dashboard. */
  mainScene?: boolean;
};

/** Like `SceneFrame`, but takes all settings from its props, and none from `src/app/scenes.tsx`. */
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
  isSending = false,
  onPressedBack,
  onPressedDrawer,
  mainScene,
}: Props) => {
  const isChatSessionOpen = useStore(({ user }) => user.isChatSessionOpen);
  const urgentInfo = useUrgentInfo(hideUrgentInfoBox);
  const callMode = useCallOverlayMode();
  const back = () => {
    if (!isSending) void goBack({ mainScene, onPressedBack });
  };
  const openMenu = () => {
    Router.openDrawer();
    onPressedDrawer?.();
  };
  useInitialRequests(hideUrgentInfoBox);
  useRefreshOnRotation();
  useBackKey(callMode === 'full' ? minimizeCall : back);

  return (
    <CallProvider>
      <FrameArea>
        {/* Set `aria-hidden` on a plain `View`: on native, `SafeAreaView` doesn't support it. */}
        <DoubleTapGuard
          // An urgent announcement moves the content when it appears or disappears, and a call uncovers
          // it: a press right after that could hit the wrong button.
          opening={`${urgentInfo?.id} ${callMode}`}
          role="main"
          aria-hidden={callMode === 'full'}
        >
          <SafeAreaView
            style={[
              styles.fill,
              { backgroundColor: isChatSessionOpen ? chatColor : theme.colors.primary },
            ]}
          >
            {urgentInfo?.box}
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
            <KeyboardAvoidingView behavior="padding" style={styles.fill}>
              <View style={[styles.fill, styles.content, containerStyle]}>{children}</View>
            </KeyboardAvoidingView>
            {callMode === 'bar' && <View style={styles.spaceForCallBar} />}
          </SafeAreaView>
        </DoubleTapGuard>
        <LanguageLineCallOverlay />
      </FrameArea>
    </CallProvider>
  );
};

/** Refreshes the scene when the device is rotated: the bars can have another height then. */
const useRefreshOnRotation = () => {
  const { width, height } = useWindowDimensions();
  const isInFront = useIsInFront();
  const isWide = width > height;
  const wasWide = useRef(isWide);
  const refresh = useEffectEvent(() => {
    if (isInFront()) Router.refresh({ hideNavBar: true });
  });
  useEffect(() => {
    if (isWide !== wasWide.current) refresh();
    wasWide.current = isWide;
  }, [isWide]);
};

const useInitialRequests = (hideUrgentInfoBox: boolean) => {
  const getUrgentInfo = useEffectEvent(() => {
    const { urgentInfo, isUrgentInfoClosed } = AppStore.getState().blogs;
    // If the user has closed an announcement, there may be a newer one: request it.
    if (!hideUrgentInfoBox && (isUrgentInfoClosed || !hasFields(urgentInfo)))
      AppStore.dispatch(blogsModule.actions.getUrgentInfo());
  });
  useEffect(() => {
    CrashReporter.logScreen();
    afterPaint(() => AppStore.dispatch(userModule.actions.getVerbiages()));
    // Request the news even if the user has left this screen meanwhile: the next screen can show
    // them.
    setTimeout(() => getUrgentInfo(), 1000);
  }, []);
};

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { backgroundColor: '#ffffff' },
  spaceForCallBar: { height: BAR_HEIGHT },
});
