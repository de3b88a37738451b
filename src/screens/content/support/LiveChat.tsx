import { useEffect, useState, type ReactNode } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { currentChat, SceneFrame, Spinner } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { persistedItem, errorAsValue, StorageKeys } from '@/core/storage';
import { get } from '@/i18n';
import { onForeground } from '@/platform/appState';
import { clearSiteDataPage } from '@/platform/siteData';
import { WebView } from '@/platform/webview';
import { isSameSite, useWebPage } from '@/screens/system/useWebPage';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Id } from '@/store/user/records';

/** The messages that the chat page posts, and whether a chat is open after them. */
const sessionByMessage: Record<string, 'true' | 'false'> = {
  onChatStarted: 'true',
  visitorEngagedInChat: 'true',
  chatOngoing: 'true',
  onChatEnded: 'false',
  visitorNotEngagedInChat: 'false',
};

type Props = {
  hideHeaderBar?: boolean;
  /** Brings this chat to the front after the user has left it. */
  showChat?: () => void;
};

const openScene = () => Router.open('livechat');

/**
 * The chat continues after the user has left this screen. A bar on the other screens leads back.
 */
export function LiveChat({ hideHeaderBar = false, showChat = openScene }: Props) {
  useEffect(() => {
    currentChat.show = showChat;
    return () => {
      currentChat.show = undefined;
    };
  }, [showChat]);
  const page = (
    <ClearForeignSession>
      <ChatPage />
    </ClearForeignSession>
  );
  return hideHeaderBar ? page : <SceneFrame hideChatBar>{page}</SceneFrame>;
}

const lastVisitor = persistedItem<Id | undefined>(StorageKeys.LIVECHAT_VISITOR);

/**
 * If another user has chatted on this device, clears the storage of the chat page. Otherwise the
 * page would continue their chat.
 */
function ClearForeignSession({ children }: { children: ReactNode }) {
  const userId = useStore((state) => state.user.userDetails?.id);
  const [isCleared, setCleared] = useState<boolean>();
  useEffect(
    () => void errorAsValue(lastVisitor.get).then((last) => setCleared(last === userId)),
    [userId],
  );
  if (isCleared === undefined) return <Spinner visible />;
  const clearingPage = isCleared ? undefined : clearSiteDataPage(Config.LIVECHAT_URL ?? '');
  if (!clearingPage) return children;
  return (
    <WebView
      source={clearingPage}
      title={get('LIVECHAT')}
      onMessage={() => {
        lastVisitor.set(userId);
        setCleared(true);
      }}
    />
  );
}

function ChatPage() {
  const { setChatSessionStatus } = useActions(user);
  useChatSounds();
  const handleMessage = (text: string, from: string) => {
    if (!isSameSite(from, Config.LIVECHAT_URL) || !Object.hasOwn(sessionByMessage, text)) return;
    // Ignore messages that the page posts just after a sign-out.
    if (AppStore.getState().user.isSignedIn) setChatSessionStatus(sessionByMessage[text]);
  };
  const { webPage } = useWebPage({
    url: Config.LIVECHAT_URL,
    title: get('LIVECHAT'),
    onMessage: handleMessage,
  });
  return <View style={styles.page}>{webPage}</View>;
}

/** Requests sounds for new messages while the chat is closed or the app is in the background. */
function useChatSounds() {
  useEffect(() => {
    const stop = () => EventBus.emit('stopChatSoundNotification', true);
    const start = () => {
      if (AppStore.getState().user.isChatSessionOpen)
        EventBus.emit('startChatSoundNotification', true);
    };
    stop();
    const stopListening = onForeground(stop);
    const appState = AppState.addEventListener('change', (now) => {
      if (now === 'background') start();
    });
    return () => {
      stopListening();
      appState.remove();
      start();
    };
  }, []);
}

const styles = StyleSheet.create({ page: { flex: 1 } });
