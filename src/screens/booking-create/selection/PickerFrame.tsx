import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { SceneFrame, Icon, LightBoxModal, PressArea } from '@/components';
import { Router } from '@/core/router';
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

/** The header and the content of a scene to choose in. Going back from it changes nothing. */
export const PickerPage = ({ onDone, children, ...frame }: Props) => (
  <SceneFrame
    {...frame}
    hideChatBar
    renderRightBarButtonItem={onDone && (() => <DoneButton onPress={onDone} />)}
  >
    {children}
  </SceneFrame>
);

/** The same over the screen that asks. */
export const PickerFrame = (page: Props) => (
  <LightBoxModal onEscape={Router.pop}>
    <PickerPage {...page} />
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
