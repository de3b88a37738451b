import { useEffect, useState } from 'react';
import { Image, type DimensionValue } from 'react-native';

type Props = { uri: string; alt?: string; maxWidth: DimensionValue };

/** A picture as large as it is, or as its room allows. */
export const Picture = ({ uri, alt, maxWidth }: Props) => {
  const [size, setSize] = useState<{ width: number; height: number }>();
  useEffect(() => {
    let isShown = true;
    // One that can't be loaded takes no room.
    Image.getSize(
      uri,
      (width, height) => isShown && setSize({ width, height }),
      () => {},
    );
    return () => {
      isShown = false;
    };
  }, [uri]);
  return size ? (
    <Image
      source={{ uri }}
      accessibilityLabel={alt}
      style={{ width: size.width, maxWidth, aspectRatio: size.width / size.height }}
    />
  ) : null;
};
