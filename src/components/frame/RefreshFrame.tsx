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
import { hasPullToRefresh } from '../lists/RefreshButton';
import { BarButton } from './BarButton';
import { SceneFrame } from './SceneFrame';

type Props = Omit<ComponentProps<typeof SceneFrame>, 'renderRightBarButtonItem'> & {
  isRefreshing: boolean;
  onRefresh: () => void;
  pageStyle?: StyleProp<ViewStyle>;
  scrollRef?: Ref<ScrollViewInstance>;
  overlay?: ReactNode;
};

/** A scrolling screen with pull to refresh. For a list of records, use `RecordList`. */
export const RefreshFrame = ({
  isRefreshing,
  onRefresh,
  pageStyle,
  scrollRef,
  overlay,
  children,
  ...frame
}: Props) => (
  <SceneFrame
    {...frame}
    renderRightBarButtonItem={
      hasPullToRefresh
        ? undefined
        : () => (
            <BarButton icon="refresh" label="REFRESH" isBusy={isRefreshing} onPress={onRefresh} />
          )
    }
  >
    <ScrollView
      ref={scrollRef}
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
    {overlay}
  </SceneFrame>
);
