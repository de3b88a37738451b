import { useRef, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  BarButton,
  centeredContent,
  MAX_CONTENT_WIDTH,
  Icon,
  LightBoxModal,
  PressArea,
  SceneFrame,
  TextInput,
  type FieldHandle,
} from '@/components';
import { Router } from '@/core/router';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  /** A translation key, unless `isTitleTranslationCode` is false. */
  title: string;
  isTitleTranslationCode?: boolean;
  titleTag?: HeadingTag;
  hideUrgentInfoBox?: boolean;
  /** Adds a "Done" button to the header. */
  onDone?: () => void;
  children: ReactNode;
};

export const PickerPage = ({ onDone, children, ...frame }: Props) => (
  <SceneFrame
    {...frame}
    hideChatBar
    renderRightBarButtonItem={
      onDone && (() => <BarButton icon="checkmark" label="DONE" onPress={onDone} />)
    }
  >
    {children}
  </SceneFrame>
);

/** A `PickerPage` that opens over the current screen. */
export const PickerFrame = (page: Props) => (
  <LightBoxModal onEscape={Router.pop}>
    <PickerPage {...page} />
  </LightBoxModal>
);

type SearchProps = {
  text: string;
  onChange: (text: string) => void;
  autoFocus?: boolean;
};

export function SearchField({ text, onChange, autoFocus }: SearchProps) {
  const field = useRef<FieldHandle>(undefined);
  const clear = () => {
    onChange('');
    field.current?.focus();
  };
  return (
    <View style={styles.bar}>
      <View style={styles.field}>
        <TextInput
          type="placeholder"
          label={get('SEARCH')}
          value={text}
          onChangeText={onChange}
          onRef={(handle) => void (field.current = handle)}
          autoFocus={autoFocus}
          autoCorrect={false}
          returnKeyType="search"
          backgroundColor="transparent"
          inputStyle={styles.input}
        />
        {text ? (
          <PressArea
            accessibilityLabel={`${get('DELETE')}, ${get('SEARCH')}`}
            onPress={clear}
            style={styles.end}
          >
            <Icon name="close-circle" size={22} color={theme.colors.darkGray} />
          </PressArea>
        ) : (
          <View style={[styles.end, styles.idle]}>
            <Icon name="search" size={22} color={theme.colors.darkGray} />
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: theme.borderColors.light,
  },
  // Makes the search field as wide as the list below it.
  field: { ...centeredContent, maxWidth: MAX_CONTENT_WIDTH - 32, justifyContent: 'center' },
  input: { borderRadius: 10, paddingRight: 48 },
  end: {
    position: 'absolute',
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  idle: { pointerEvents: 'none' },
});
