import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { HomeContainer } from '@/components/frame/HomeContainer';
import { Spinner } from '@/components/overlays/Spinner';
import { Text } from '@/components/basics/Text';
import { theme } from '@/core/theme';

type Props = {
  heading: string;
  /** A request runs: nothing under the spinner can be pressed. */
  loading: boolean;
  onPressOutside?: () => void;
  children: ReactNode;
};

/** The frame of every form that somebody fills in before signing in. */
export const FormFrame = ({ heading, loading, onPressOutside, children }: Props) => (
  <View style={styles.page}>
    <HomeContainer hideUserList={onPressOutside}>
      <View style={styles.form}>
        <Text tag="h1" role="heading" style={styles.heading}>
          {heading}
        </Text>
        {children}
      </View>
    </HomeContainer>
    <Spinner visible={loading} />
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flex: 1 },
  form: { flex: 1, gap: 14, paddingHorizontal: 32, paddingBottom: 32 },
  heading: {
    marginBottom: 10,
    color: colors.white,
    fontFamily: fonts.bold,
    textAlign: 'center',
  },
});
