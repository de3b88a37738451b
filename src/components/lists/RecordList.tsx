import {
  memo,
  useCallback,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  type ReactElement,
  type ReactNode,
} from 'react';
import {
  ActivityIndicator,
  FlatList,
  RefreshControl,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { centeredContent } from '../basics/centeredContent';
import { ADD_BUTTON_SPACE, AddButton } from './AddButton';
import { PartFailure } from './EmptyState';
import { KeepScrollPosition } from './KeepScrollPosition';
import { EmptyList, ErrorBanner } from './listMessages';
import { hasPullToRefresh, RefreshButton } from './RefreshButton';
import { RowErrorBoundary } from './RowErrorBoundary';
import { useStableRows, type Row } from './useStableRows';
import { windowSizeFor } from './windowSize';

type Props<Item> = {
  items: readonly Item[];
  /**
   * Renders one row. Pass a stable function (module level or `useCallback`), or every row
   * re-renders.
   */
  renderItem: (item: Item) => ReactElement;
  /** Height of the shortest row. Decides how many rows render at first. */
  rowHeight?: number;
  isLoading: boolean;
  onRefresh: () => void;
  /**
   * Loads more records. Called shortly before the last row becomes visible. Undefined if there is
   * no next page.
   */
  onNextPage?: () => void;
  /**
   * Shown when there are no items. The web only shows the first line: the second one explains
   * pull-to-refresh.
   */
  emptyText?: string;
  emptyIcon?: string;
  /** The error message of the last load, from `useLoadFailure`. */
  error?: string;
  /** The header scrolls with the rows: small screens have no space for a fixed header. */
  header?: ReactNode;
  footer?: ReactNode;
  /** Called by the `AddButton`, which is hidden without this function. */
  onAdd?: () => void;
  addButtonBottom?: number;
};

/**
 * A list of records from the server. If it is long, it renders only rows near the visible area. It
 * re-renders a row only when its record or the language changes, and keeps its scroll position when
 * rows are added or removed above. Give it another `key` when it shows different records (another
 * filter or account).
 */
export function RecordList<Item extends { id?: unknown }>({
  items,
  renderItem,
  rowHeight = 72,
  isLoading,
  onRefresh,
  onNextPage,
  emptyText,
  emptyIcon = 'calendar-outline',
  error,
  header,
  footer,
  onAdd,
  addButtonBottom,
}: Props<Item>) {
  const rows = useStableRows(items);
  const hasRows = rows.length > 0;
  const { lastRequest, isPageRequested, refresh, loadNextPage } = useRequests({
    isLoading,
    rowCount: rows.length,
    onRefresh,
    onNextPage,
  });
  const isPageMissing = !!error && !!onNextPage && isPageRequested;
  const language = useStore(({ user }) => user.language);
  const list = useRef<FlatList>(null);
  const { height } = useWindowDimensions();

  const renderRow = useCallback(
    ({ item: { item } }: { item: Row<Item> }) => (
      <RowErrorBoundary item={item}>
        <MemoizedRow item={item} render={renderItem} language={language} />
      </RowErrorBoundary>
    ),
    [renderItem, language],
  );

  const flatList = (
    <KeepScrollPosition list={list}>
      <FlatList
        ref={list}
        data={rows}
        keyExtractor={keyOfRow}
        renderItem={renderRow}
        style={styles.list}
        contentContainerStyle={styles.content}
        initialNumToRender={Math.ceil(height / rowHeight)}
        windowSize={windowSizeFor(rows.length)}
        // The message about a missing page makes the list higher. `FlatList` would then call
        // `onEndReached` again, and the app would repeat the request at once.
        onEndReached={isPageMissing ? undefined : loadNextPage}
        onEndReachedThreshold={0.5}
        maintainVisibleContentPosition={scrollAnchoring}
        keyboardShouldPersistTaps="handled"
        refreshControl={
          hasPullToRefresh ? (
            <RefreshControl
              refreshing={isLoading && lastRequest === 'refresh'}
              onRefresh={refresh}
              colors={[theme.colors.primary]}
              tintColor={theme.colors.primary}
            />
          ) : undefined
        }
        ListHeaderComponent={
          <>
            {header}
            {!hasPullToRefresh && (
              <RefreshButton disabled={isLoading} isBusy={isLoading && hasRows} onPress={refresh} />
            )}
            {!!error && hasRows && !isPageMissing && <ErrorBanner text={error} />}
          </>
        }
        ListEmptyComponent={
          <EmptyList {...{ isLoading, error, emptyText, emptyIcon }} onRefresh={refresh} />
        }
        ListFooterComponent={
          <>
            {isPageMissing && !isLoading && (
              <View style={styles.missingPage}>
                <PartFailure onRetry={loadNextPage} />
              </View>
            )}
            {footer}
            <View style={[styles.end, { height: onAdd ? ADD_BUTTON_SPACE : 48 }]}>
              {isLoading && lastRequest === 'nextPage' && (
                <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />
              )}
            </View>
          </>
        }
      />
    </KeepScrollPosition>
  );
  if (!onAdd) return flatList;
  return (
    <View style={styles.list}>
      {flatList}
      <AddButton onPress={onAdd} bottom={addButtonBottom} />
    </View>
  );
}

const scrollAnchoring = { minIndexForVisible: 0, autoscrollToTopThreshold: 60 };
const keyOfRow = (row: Row<unknown>) => row.key;

type RowProps<Item> = { item: Item; render: (item: Item) => ReactElement; language: string };

const MemoizedRow = memo(function MemoizedRow({ item, render }: RowProps<any>) {
  return render(item);
}) as <Item>(props: RowProps<Item>) => ReactElement;

type RequestOptions = Pick<Props<unknown>, 'isLoading' | 'onRefresh' | 'onNextPage'> & {
  rowCount: number;
};

/**
 * Requests a reload or the next page. Returns which of them is loading, and whether the next page
 * was requested and hasn't arrived yet, perhaps because of an error.
 */
function useRequests({ isLoading, rowCount, onRefresh, onNextPage }: RequestOptions) {
  const [lastRequest, setLastRequest] = useState<'refresh' | 'nextPage'>();
  const [wasLoading, setWasLoading] = useState(isLoading);
  if (wasLoading !== isLoading) {
    setWasLoading(isLoading);
    if (!isLoading) setLastRequest(undefined);
  }

  // The number of rows when the next page was requested. Another number means that it has arrived.
  const [countAtRequest, setCountAtRequest] = useState<number>();
  if (countAtRequest !== undefined && countAtRequest !== rowCount) setCountAtRequest(undefined);

  const refresh = () => {
    setLastRequest('refresh');
    setCountAtRequest(undefined);
    onRefresh();
  };

  // `FlatList` calls `onEndReached` only once for the same rows. If that happens during a load,
  // request the next page after the load.
  const isPageDue = useRef(false);
  const loadNextPage = () => {
    isPageDue.current = isLoading && rowCount > 0;
    if (isLoading || !onNextPage || !rowCount) return;
    setLastRequest('nextPage');
    setCountAtRequest(rowCount);
    onNextPage();
  };
  const loadDuePage = useEffectEvent(() => isPageDue.current && loadNextPage());
  useEffect(() => {
    if (!isLoading) loadDuePage();
  }, [isLoading]);

  return { lastRequest, isPageRequested: countAtRequest !== undefined, refresh, loadNextPage };
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { flexGrow: 1, ...centeredContent },
  missingPage: { paddingHorizontal: 20 },
  end: { alignItems: 'center', justifyContent: 'center' },
});
