import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { SceneFrame, LightBoxModal, Spinner, SubmitBar, column } from '@/components';

type Props = {
  /** A translation key, unless `isTitleTranslationCode` is false. */
  title?: string;
  isTitleTranslationCode?: boolean;
  renderRightBarButtonItem?: () => ReactNode;
  isBusy?: boolean;
  /** Stays in sight under what scrolls. */
  footer?: ReactNode;
  children: ReactNode;
};

/** The frame of every report: its fields scroll, and what sends them is always at hand. */
export const ReportFrame = ({ isBusy = false, footer, children, ...frame }: Props) => (
  <LightBoxModal>
    <SceneFrame
      {...frame}
      {...(frame.renderRightBarButtonItem && besideTitle)}
      hideUrgentInfoBox
      hideChatBar
    >
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
      {footer && <SubmitBar>{footer}</SubmitBar>}
      <Spinner visible={isBusy} />
    </SceneFrame>
  </LightBoxModal>
);

const styles = StyleSheet.create({
  title: { flex: 1, paddingHorizontal: 12 },
  right: { paddingRight: 16 },
  content: { ...column, padding: 16, paddingBottom: 24, gap: 14 },
});

/** Words at the right take what they need of the bar. */
const besideTitle = { titleContainerStyle: styles.title, rightContainerStyle: styles.right };
