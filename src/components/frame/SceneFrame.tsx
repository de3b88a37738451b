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
import { isAppCovered, Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import { afterPaint } from '@/platform/paint';
import { app } from '@/store/app';
import { blogs as blogsModule } from '@/store/blogs';
import { useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { discardDrafts } from '../forms/drafts';
import { CallProvider, LanguageLineCallOverlay, minimizeCall, useCallOverlayMode } from '../call';
import { barHeight } from '../call/measures';
import { useBackKey, useIsInFront } from '../overlays/keys';
import { FrameArea } from './FrameArea';
import { BackButton, Header, MenuButton } from './Header';
import { chatColor, LiveChatBar, useUrgentInfo } from './notices';
import { SceneContext } from './sceneContext';

/**
 * The frame of a screen, with the title, the menu and the way back that its scene names. What a screen
 * says itself comes first.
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
  /** While a form is being sent the way back does nothing: after a refusal its entries would be lost. */
  isSending?: boolean;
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
  isSending = false,
  onPressedBack,
  onPressedDrawer,
  mainScene,
}: Props) => {
  const isChatSessionOpen = useStore(({ user }) => user.isChatSessionOpen);
  const urgentInfo = useUrgentInfo(hideUrgentInfoBox);
  const callMode = useCallOverlayMode();
  const back = () => void (!isSending && goBack({ mainScene, onPressedBack }));
  const openMenu = () => {
    Router.openDrawer();
    onPressedDrawer?.();
  };
  useFirstLoads(hideUrgentInfoBox);
  useTurnedDevice();
  useBackKey(callMode === 'full' ? minimizeCall : back);

  return (
    <CallProvider>
      <FrameArea>
        {/* Phones know `aria-hidden` only of plain views. */}
        <View role="main" aria-hidden={callMode === 'full'} style={styles.fill}>
          <SafeAreaView
            onStartShouldSetResponderCapture={urgentInfo.hearTouch}
            style={[
              styles.fill,
              { backgroundColor: isChatSessionOpen ? chatColor : theme.colors.primary },
            ]}
          >
            {urgentInfo.above}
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
              {urgentInfo.over}
              <View style={[styles.fill, styles.content, containerStyle]}>{children}</View>
            </KeyboardAvoidingView>
            {callMode === 'bar' && <View style={styles.underBar} />}
          </SafeAreaView>
        </View>
        <LanguageLineCallOverlay />
      </FrameArea>
    </CallProvider>
  );
};

/** Tells the scene that the device was turned, since its bars may be of another size now. */
const useTurnedDevice = () => {
  const { width, height } = useWindowDimensions();
  const isInFront = useIsInFront();
  const isWide = width > height;
  const wasWide = useRef(isWide);
  const onTurn = useEffectEvent(() => {
    if (isInFront()) Router.refresh({ hideNavBar: true });
  });
  useEffect(() => {
    if (isWide !== wasWide.current) onTurn();
    wasWide.current = isWide;
  }, [isWide]);
};

/** What every screen asks for when it is first shown. */
const useFirstLoads = (hideUrgentInfoBox: boolean) => {
  const getUrgentInfo = useEffectEvent(() => {
    const { urgentInfo, isUrgentInfoClosed } = AppStore.getState().blogs;
    // Who has closed one announcement still has to see the next.
    if (!hideUrgentInfoBox && (isUrgentInfoClosed || !hasFields(urgentInfo)))
      AppStore.dispatch(blogsModule.actions.getUrgentInfo());
  });
  useEffect(() => {
    CrashReporter.logScreen();
    afterPaint(() => AppStore.dispatch(userModule.actions.getVerbiages()));
    // Not cancelled when the screen is left: the next one shows the result.
    setTimeout(() => getUrgentInfo(), 1000);
  }, []);
};

type Screen = {
  mainScene?: boolean;
  onPressedBack?: () => void;
};

const withoutUnderscore = (scene = '') => scene.replace(/^_/, '');

/** Where the back button of a screen leads. */
export async function goBack({ mainScene, onPressedBack }: Screen) {
  const scene = withoutUnderscore(Router.currentScene());
  const { currentRoute } = AppStore.getState().app;
  const forgetRoute = () => AppStore.dispatch(app.actions.routeChange(''));

  // What lies over a screen only closes, and leaves that screen its own way back.
  if (isAppCovered()) return (onPressedBack ?? Router.pop)();
  if (scene === 'addAvailabletime') {
    Router.open('availabletime');
    return discardDrafts(scene);
  }
  if (scene === 'subProfile' || scene === 'subInbox') return;
  if (scene === 'bookingPreferences' || scene === 'availabletime') return Router.open('profile');
  if (currentRoute === 'profile') {
    Router.open('profile');
    discardDrafts(scene);
    return forgetRoute();
  }
  forgetRoute();
  if (onPressedBack) return onPressedBack();

  // A failed look-up returns an error in place of the role.
  const role = await AccountStore.getUserType();
  if (withoutUnderscore(Router.currentScene()) !== scene) return;
  if (mainScene && typeof role === 'number') Router.open('todaysDashboard');
  else if (scene !== 'dashboard') Router.pop();
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { backgroundColor: '#ffffff' },
  underBar: { height: barHeight },
});
