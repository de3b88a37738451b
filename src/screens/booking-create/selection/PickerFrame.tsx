import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DashboardContainer, Icon, LightBoxModal, PressArea } from '@/components';
import { moderateScale } from '@/core/scaling';
import type { HeadingTag } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  /** A translation key, unless `isTitleTranslationCode` is false. */
  title: string;
  isTitleTranslationCode?: boolean;
  titleTag?: HeadingTag;
  hideUrgentInfoBox?: boolean;
  /** Takes a choice of several. */
  onDone?: () => void;
  children: ReactNode;
};

/** The frame of the scenes to choose in. Going back from it changes nothing. */
export const PickerFrame = ({ onDone, children, ...frame }: Props) => (
  <LightBoxModal>
    <DashboardContainer
      {...frame}
      showHeaderBar
      hideChatBar
      renderRightBarButtonItem={onDone && (() => <DoneButton onPress={onDone} />)}
    >
      {children}
    </DashboardContainer>
  </LightBoxModal>
);

const DoneButton = ({ onPress }: { onPress: () => void }) => (
  <PressArea accessibilityLabel={get('DONE')} onPress={onPress} style={styles.done}>
    <Icon name="checkmark" size={moderateScale(28)} color="#fff" />
  </PressArea>
);

const styles = StyleSheet.create({
  done: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
});
