import type { ComponentProps, ReactNode, Ref } from 'react';
import {
  RefreshControl,
  ScrollView,
  type ScrollViewInstance,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { BarButton } from './Header';
import { SceneFrame } from './SceneFrame';

type Props = Omit<ComponentProps<typeof SceneFrame>, 'renderRightBarButtonItem'> & {
  isRefreshing: boolean;
  onRefresh: () => void;
  pageStyle?: StyleProp<ViewStyle>;
  /** The scroll view, for scrolling in code. */
  page?: Ref<ScrollViewInstance>;
  /** Content that is rendered over the page. */
  over?: ReactNode;
};

/** Browsers don't support pull to refresh: show a button instead. */
const canPull = platform !== 'web';

/** A scrolling screen with pull to refresh. For a list of records, use `RecordList`. */
export const RefreshFrame = ({
  isRefreshing,
  onRefresh,
  pageStyle,
  page,
  over,
  children,
  ...frame
}: Props) => (
  <SceneFrame
    {...frame}
    renderRightBarButtonItem={
      canPull
        ? undefined
        : () => (
            <BarButton icon="refresh" label="REFRESH" isBusy={isRefreshing} onPress={onRefresh} />
          )
    }
  >
    <ScrollView
      ref={page}
      contentContainerStyle={pageStyle}
      refreshControl={
        <RefreshControl
          refreshing={isRefreshing}
          onRefresh={onRefresh}
          title={get('LOADING')}
          colors={[theme.colors.primary]}
          tintColor={theme.colors.primary}
        />
      }
    >
      {children}
    </ScrollView>
    {over}
  </SceneFrame>
);
