/*
 * Lets the user pick photos from the device, look at one in full and hand it to the caller. Picked
 * photos fill a grid; pressing one stores its URI in `capturedImage`, which swaps the grid for a
 * preview and adds the Done button. Done reads the file as base64, passes it to
 * `capturedImageHandler` and closes the scene. Leaving goes one step at a time, from preview to
 * grid and from grid to closed.
 */
import { useEffect, useState } from 'react';
import { Image, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import {
  centeredFrame,
  EmptyState,
  Icon,
  LightBoxModal,
  MAX_FRAME_WIDTH,
  PressArea,
  useBackKey,
} from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { pickPictures } from '@/platform/camera';
import { readBase64 } from '@/platform/files';
import { showMessage } from '@/store/kit/messages';

type Props = {
  pageParam: { capturedImageHandler: (picture: { uri: string; base64: string }) => void };
};

const MAX_PHOTOS = 20;
const PER_ROW = 4;
const MARGIN = 15;

/** Closes only this scene, even if the button is pressed twice. */
const close = () => Router.close('photoLibrary');

/** A grid of photos to choose from. No part of the app opens this scene. */
export function PhotoLibrary({ pageParam }: Props) {
  const [photos, setPhotos] = useState<{ uri: string }[]>([]);
  // Undefined shows the grid, and a URI shows the preview of that photo.
  const [capturedImage, setCapturedImage] = useState<string>();
  const { width } = useWindowDimensions();
  // Four photos fill a row exactly inside the grid's padding. On a window 390 wide, if the frame
  // limit isn't smaller, (390 - 2 * 15) / 4 gives 90.
  const photoSize = (Math.min(width, MAX_FRAME_WIDTH) - 2 * MARGIN) / PER_ROW;
  // Shared by the Close button, the back key and the modal's escape, so that all three leave the
  // preview before they leave the scene.
  const back = () => (capturedImage ? setCapturedImage(undefined) : close());
  useBackKey(back);

  // Only a successful pick replaces the photos, so a failed one leaves the grid as it was.
  const pickPhotos = () =>
    pickPictures(MAX_PHOTOS).then(setPhotos, () => {
      // Ignore the failure: the empty grid has a button to try again.
    });
  // `void` keeps the promise from being returned, because React would take a returned value for a
  // clean-up function.
  useEffect(() => void pickPhotos(), []);

  // Reading comes first, so the handler never gets a photo without its content. If reading fails
  // or the handler throws, the scene stays open on the preview and Done can be pressed again.
  const choosePhoto = async (uri: string) => {
    try {
      pageParam.capturedImageHandler({ uri, base64: await readBase64(uri) });
      close();
    } catch {
      showMessage('warning', get('SOMETHING_WENT_WRONG'));
    }
  };

  return (
    <LightBoxModal onEscape={back}>
      <SafeAreaView style={styles.page}>
        <View style={styles.bar}>
          <BarButton icon="close" label="CLOSE" onPress={back} />
          {capturedImage && (
            <BarButton
              icon="checkmark"
              label="DONE"
              onPress={() => void choosePhoto(capturedImage)}
            />
          )}
        </View>
        {capturedImage ? (
          <Image source={{ uri: capturedImage }} resizeMode="contain" style={styles.preview} />
        ) : (
          <View style={styles.light}>
            {/* Without photos, offer a button: browsers only open a file picker after a press. */}
            {!photos.length && (
              <EmptyState
                icon="images-outline"
                text={get('NO_DATA')}
                buttonTitle="GALLERY"
                onPress={() => void pickPhotos()}
              />
            )}
            <ScrollView contentContainerStyle={styles.grid}>
              {photos.map(({ uri }, index) => (
                <PressArea
                  key={uri}
                  accessibilityLabel={`${get('GALLERY')} ${index + 1}`}
                  onPress={() => setCapturedImage(uri)}
                >
                  <Image source={{ uri }} style={{ width: photoSize, height: photoSize }} />
                </PressArea>
              ))}
            </ScrollView>
          </View>
        )}
      </SafeAreaView>
    </LightBoxModal>
  );
}

type BarButtonProps = { icon: string; label: TextKey; onPress: () => void };

/**
 * The icon has no text, so the translated label is what names the button for screen readers and
 * tests.
 */
const BarButton = ({ icon, label, onPress }: BarButtonProps) => (
  <PressArea accessibilityLabel={get(label)} onPress={onPress} style={styles.button}>
    <Icon name={icon} size={28} color={theme.colors.white} />
  </PressArea>
);

/**
 * The padding of `grid` must stay equal to the `MARGIN` that `photoSize` subtracts, or four photos
 * no longer fit in a row.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.black },
  bar: { ...centeredFrame, flexDirection: 'row', justifyContent: 'space-between' },
  button: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  preview: { flex: 1 },
  light: { flex: 1, backgroundColor: theme.colors.white },
  grid: { ...centeredFrame, flexDirection: 'row', flexWrap: 'wrap', padding: MARGIN },
});
