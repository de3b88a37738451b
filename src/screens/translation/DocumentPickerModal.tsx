import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { Button, DialogCard, QuietButton, Text } from '@/components';
import { MediaPicker, type OnPicked } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';

type Props = {
  /**
   * Called with the file, after this scene has closed. If the user picks none, `uri` is missing, or
   * the function isn't called.
   */
  callback: OnPicked;
  enableResizeImage?: boolean;
  hideDocumentPicker?: boolean;
};

const { onOpenCamera, onOpenDocument, onOpenGallery } = MediaPicker;

/** Closes only this scene. With `Router.pop`, a double tap would also close the screen below. */
const close = () => Router.close('documentPickerModal');

/** Asks whether to pick a document or a photo, or to take a photo. */
export function DocumentPickerModal({
  callback,
  enableResizeImage = false,
  hideDocumentPicker,
}: Props) {
  useEffect(() => {
    MediaPicker.enableResizeImage = enableResizeImage;
  }, [enableResizeImage]);
  const wasTapped = useRef(false);

  const renderChoice = (title: TextKey, pick: (onPicked: OnPicked) => Promise<void>) => (
    <Button
      round
      title={get(title)}
      color="blue"
      size="large"
      titleStyle={styles.choice}
      onPress={() => {
        if (wasTapped.current) return;
        wasTapped.current = true;
        // Open the picker at once, before the dialog closes: browsers only allow it during a tap.
        void pick(callback);
        close();
      }}
    />
  );

  return (
    <DialogCard onLeave={close} style={styles.card}>
      <Text tag="h2" role="heading" style={styles.title}>
        {get('APP_NAME')}
      </Text>
      <Text style={styles.text}>{get('CHOOSE_WHERE_TO_GET_PHOTO')}</Text>
      {!hideDocumentPicker && renderChoice('DOCUMENT', onOpenDocument)}
      {renderChoice('GALLERY', onOpenGallery)}
      {renderChoice('CAMERA', onOpenCamera)}
      <QuietButton title={get('CANCEL')} onPress={close} />
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  card: { gap: 4 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold, textAlign: 'center' },
  choice: { color: theme.colors.dusky },
  text: { marginBottom: 12, color: theme.textColor.dark, textAlign: 'center' },
});
