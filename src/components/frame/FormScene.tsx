import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { centeredContent } from '../basics/centeredContent';
import { Text } from '../basics/Text';
import { FormBody } from '../forms/FormBody';
import { PartFailure } from '../lists/EmptyState';
import { LightBoxModal } from '../overlays/MessageCard';
import { Spinner } from '../overlays/Spinner';
import { SceneFrame } from './SceneFrame';

type Props = {
  /** A translation key, unless `isTitleTranslationCode` is false. */
  title?: string;
  isTitleTranslationCode?: boolean;
  renderRightBarButtonItem?: () => ReactNode;
  isBusy?: boolean;
  isSending?: boolean;
  /** Where a failure leaves it open what else could be entered here. */
  askAgain?: () => void;
  /** Its buttons. */
  footer?: ReactNode;
  children: ReactNode;
};

/** A form over the screen that opened it: its fields scroll, and what sends them is always at hand. */
export const FormScene = ({ isBusy = false, askAgain, footer, children, ...frame }: Props) => (
  <LightBoxModal>
    <SceneFrame
      {...frame}
      {...(frame.renderRightBarButtonItem && {
        // Words at the right take what they need of the bar.
        titleContainerStyle: styles.title,
        rightContainerStyle: styles.right,
      })}
      hideUrgentInfoBox
      hideChatBar
    >
      <FormBody buttons={footer} style={styles.content}>
        {askAgain && <PartFailure onRetry={askAgain} />}
        {children}
      </FormBody>
      <Spinner visible={isBusy || !!frame.isSending} />
    </SceneFrame>
  </LightBoxModal>
);

/** A part of a form under its heading. */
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
