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
  /** The page itself, to scroll it. */
  page?: Ref<ScrollViewInstance>;
  /** Lies over the page. */
  over?: ReactNode;
};

/** Browsers have no pulling down, they get a button. */
const canPull = platform !== 'web';

/** A screen that scrolls as a whole and can be loaded anew. A list of records is a `RecordList`. */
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
