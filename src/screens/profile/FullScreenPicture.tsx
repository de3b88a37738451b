import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, MAX_FRAME_WIDTH, PressArea } from '@/components';
import { Overlay } from '@/components/overlays/Overlay';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { visible: boolean; onClose: () => void; picture?: string };

export const FullScreenPicture = ({ visible, onClose, picture }: Props) => {
  const { width, height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const size = 0.9 * Math.min(width, height);
  return (
    <Overlay
      visible={visible}
      label={get('PROFILE_BADGE')}
      animationType="fade"
      onEscape={onClose}
      onBack={onClose}
    >
      <View style={styles.dimming}>
        {picture ? (
          <Image
            source={{ uri: picture }}
            resizeMode={width > MAX_FRAME_WIDTH ? 'contain' : 'cover'}
            style={StyleSheet.absoluteFill}
          />
        ) : (
          <View style={[styles.person, { width: size, height: size, borderRadius: size / 2 }]}>
            <Icon name="person" size={0.6 * size} color={colors.iron} />
          </View>
        )}
        <PressArea
          accessibilityLabel={get('CLOSE')}
          style={[styles.close, { top: Math.max(top, MARGIN) }]}
          onPress={onClose}
        >
          <Icon name="close" size={moderateScale(24)} color={textColor.light} />
        </PressArea>
      </View>
    </Overlay>
  );
};

const { colors, textColor } = theme;
const CLOSE_SIZE = moderateScale(40);
const MARGIN = moderateScale(20);

const styles = StyleSheet.create({
  dimming: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  person: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.white },
  close: {
    position: 'absolute',
    right: MARGIN,
    width: CLOSE_SIZE,
    height: CLOSE_SIZE,
    borderRadius: CLOSE_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
});
