import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { centeredContent } from '../basics/centeredContent';
import { Text } from '../basics/Text';
import { FormBody } from '../forms/FormBody';
import { PartFailure } from '../lists/EmptyState';
import { LightBoxModal } from '../overlays/LightBoxModal';
import { Spinner } from '../overlays/Spinner';
import { SceneFrame } from './SceneFrame';

type Props = {
  title?: string;
  isTitleTranslationCode?: boolean;
  renderRightBarButtonItem?: () => ReactNode;
  isBusy?: boolean;
  isSending?: boolean;
  /**
   * Set this function if optional data couldn't be loaded: the form then shows a message with a
   * button that calls it.
   */
  onRetry?: () => void;
  footer?: ReactNode;
  children: ReactNode;
};

/** A form in a scene that opens over other screens. */
export const FormScene = ({ isBusy = false, onRetry, footer, children, ...frame }: Props) => (
  <LightBoxModal>
    <SceneFrame
      {...frame}
      {...(frame.renderRightBarButtonItem && {
        // A text at the right of the title bar, such as "Save", gets as much room as it needs.
        titleContainerStyle: styles.title,
        rightContainerStyle: styles.right,
      })}
      hideUrgentInfoBox
      hideChatBar
    >
      <FormBody buttons={footer} style={styles.content}>
        {onRetry && <PartFailure onRetry={onRetry} />}
        {children}
      </FormBody>
      <Spinner visible={isBusy || !!frame.isSending} />
    </SceneFrame>
  </LightBoxModal>
);

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text tag="h3" role="heading" style={styles.sectionTitle}>
      {title}
    </Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  title: { flex: 1, paddingHorizontal: 12 },
  right: { paddingRight: 16 },
  content: { ...centeredContent, padding: 16, paddingBottom: 24, gap: 14 },
  section: { gap: 10, padding: 14, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
  sectionTitle: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
