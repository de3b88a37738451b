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

/** What the page says of the chat, and whether one goes on then. */
const news: Partial<Record<string, 'true' | 'false'>> = {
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

/** The page may lead to others, which know nothing of the chat. */
const isOfChat = (address: string) => {
  const origin = originOf(address);
  return origin !== undefined && origin === originOf(Config.LIVECHAT_URL);
};

/** The chat with the agency's support. It goes on when this is left, and a bar on each screen leads back. */
export function LiveChat({ hideHeaderBar = false }: { hideHeaderBar?: boolean }) {
  const page = (
    <OwnStorage>
      <ChatPage />
    </OwnStorage>
  );
  return hideHeaderBar ? page : <SceneFrame hideChatBar>{page}</SceneFrame>;
}

const visitor = persistedItem<Id | undefined>(StorageKeys.LIVECHAT_VISITOR);

/** Empties what the chat's page has stored for somebody else: it would go on with their talk. */
function OwnStorage({ children }: { children: ReactNode }) {
  const me = useStore((state) => state.user.userDetails?.id);
  const [isOwn, setOwn] = useState<boolean>();
  useEffect(() => void errorAsValue(visitor.get).then((last) => setOwn(last === me)), [me]);
  if (isOwn === undefined) return <Spinner visible />;
  const emptying = isOwn ? undefined : clearSiteDataPage(Config.LIVECHAT_URL ?? '');
  if (!emptying) return children;
  return (
    <WebView
      source={emptying}
      title={get('LIVECHAT')}
      onMessage={() => {
        visitor.set(me);
        setOwn(true);
      }}
    />
  );
}

function ChatPage() {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  const { setChatSessionStatus } = useActions(user);
  useSounds();
  const hear = useCallback(
    (text: string, from: string) => {
      const status = isOfChat(from) && Object.hasOwn(news, text) && news[text];
      // The page is still there for a moment when its visitor has left the account.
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
          onMessage={hear}
          // Later pages come without a sign, as in any browser.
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

/** Whoever sees the chat needs no sound for its messages; whoever has left one that goes on does. */
function useSounds() {
  useEffect(() => {
    const stop = () => EventBus.emit('stopChatSoundNotification', true);
    const start = () => {
      if (AppStore.getState().user.isChatSessionOpen)
        EventBus.emit('startChatSoundNotification', true);
    };
    stop();
    const endReturns = onForeground(stop);
    const leaving = AppState.addEventListener('change', (now) => {
      if (now === 'background') start();
    });
    return () => {
      endReturns();
      leaving.remove();
      start();
    };
  }, []);
}

const styles = StyleSheet.create({ page: { flex: 1 } });
