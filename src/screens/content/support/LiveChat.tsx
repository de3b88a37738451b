import { useCallback, useEffect, useState, type ReactNode } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { EmptyState, SceneFrame, Spinner } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { persistedItem, errorAsValue, StorageKeys } from '@/core/storage';
import { get } from '@/i18n';
import { onForeground } from '@/platform/appState';
import { clearSiteDataPage } from '@/platform/siteData';
import { WebView } from '@/platform/webview';
import { useActions, useStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Id } from '@/store/user/records';

/** The messages that the chat's page posts, and whether a chat is open after each of them. */
const sessionByMessage: Partial<Record<string, 'true' | 'false'>> = {
  onChatStarted: 'true',
  visitorEngagedInChat: 'true',
  chatOngoing: 'true',
  onChatEnded: 'false',
  visitorNotEngagedInChat: 'false',
};

const originOf = (address = '') => {
  try {
    const { protocol, host } = new URL(address);
    return `${protocol}//${host}`;
  } catch {
    return undefined;
  }
};

/**
 * Whether a message comes from the chat's page. That page links to other sites, whose messages must
 * be ignored.
 */
const isChatPage = (address: string) => {
  const origin = originOf(address);
  return origin !== undefined && origin === originOf(Config.LIVECHAT_URL);
};

/**
 * The chat with the support. It continues after the user leaves this screen; a bar on every other
 * screen leads back to it.
 */
export function LiveChat({ hideHeaderBar = false }: { hideHeaderBar?: boolean }) {
  const page = (
    <ClearForeignSession>
      <ChatPage />
    </ClearForeignSession>
  );
  return hideHeaderBar ? page : <SceneFrame hideChatBar>{page}</SceneFrame>;
}

const lastVisitor = persistedItem<Id | undefined>(StorageKeys.LIVECHAT_VISITOR);

/**
 * Clears the chat page's storage if another user has chatted on this device. Otherwise the page
 * would continue their chat.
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
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  const { setChatSessionStatus } = useActions(user);
  useChatSounds();
  const handleMessage = useCallback(
    (text: string, from: string) => {
      const status =
        isChatPage(from) && Object.hasOwn(sessionByMessage, text) && sessionByMessage[text];
      // After a sign-out, the page can still post messages for a moment.
      if (status && AppStore.getState().user.isSignedIn) setChatSessionStatus(status);
    },
    [setChatSessionStatus],
  );
  return (
    <View style={styles.page}>
      {state === 'failed' ? (
        <EmptyState text={get('NETWORK_ERROR')} onPress={() => setState('loading')} />
      ) : (
        <WebView
          source={{ uri: Config.LIVECHAT_URL ?? '' }}
          title={get('LIVECHAT')}
          onMessage={handleMessage}
          // The spinner is only for the first page, not for those that the user opens from there.
          onLoading={(isLoading) =>
            isLoading || setState((now) => (now === 'loading' ? 'shown' : now))
          }
          onError={(_reason, status) => status || setState('failed')}
        />
      )}
      <Spinner visible={state === 'loading'} />
    </View>
  );
}

/** Plays sounds for new messages only while the chat isn't visible. */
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
