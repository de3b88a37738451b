import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { Button, DialogCard, QuietButton, Text } from '@/components';
import { MediaPicker, type OnPicked } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';

type Props = {
  /** Gets what was picked, once this scene has closed; without `uri` it was nothing. */
  callback: OnPicked;
  enableResizeImage?: boolean;
  hideDocumentPicker?: boolean;
};

const { onOpenCamera, onOpenDocument, onOpenGallery } = MediaPicker;

/** Never what lies under it: it can still be pressed while it fades. */
const close = () => Router.close('documentPickerModal');

/** Asks where a file is to come from. */
export function DocumentPickerModal({
  callback,
  enableResizeImage = false,
  hideDocumentPicker,
}: Props) {
  useEffect(() => {
    MediaPicker.enableResizeImage = enableResizeImage;
  }, [enableResizeImage]);
  const isChosen = useRef(false);

  const choice = (title: TextKey, pick: (onPicked: OnPicked) => Promise<void>) => (
    <Button
      round
      title={get(title)}
      color="blue"
      size="large"
      titleStyle={styles.choice}
      onPress={() => {
        if (isChosen.current) return;
        isChosen.current = true;
        // Begun within the press: browsers open no picker after it.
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
      {!hideDocumentPicker && choice('DOCUMENT', onOpenDocument)}
      {choice('GALLERY', onOpenGallery)}
      {choice('CAMERA', onOpenCamera)}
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
