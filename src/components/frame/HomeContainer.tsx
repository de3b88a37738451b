import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, type ReactNode } from 'react';
import {
  KeyboardAvoidingView,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { CrashReporter } from '@/core/crashReporter';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Logo } from '../logo/Logo';

type Props = {
  children?: ReactNode;
  /** Called on a touch outside of all controls, for example to close an open list. */
  hideUserList?: () => void;
};

export const HomeContainer = ({ children, hideUserList }: Props) => {
  const { width, height } = useWindowDimensions();
  // On a phone in landscape or a small laptop, the full logo would leave no room for the form.
  const isShortScreen = width > height && height < 740;
  useEffect(() => CrashReporter.logScreen(), []);
  return (
    <LinearGradient colors={theme.backgroundLinearColors} style={styles.page}>
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <ScrollView
          contentContainerStyle={styles.fullHeight}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
        >
          <View
            role="main"
            style={styles.fullHeight}
            // Only called for touches outside of all controls. Return false, so that the
            // `ScrollView` still closes the keyboard.
            onStartShouldSetResponder={() => {
              hideUserList?.();
              return false;
            }}
          >
            <View
              style={[
                styles.logo,
                isShortScreen
                  ? styles.smallLogo
                  : { minHeight: (height - spaceAbove - spaceBelow) / 6 },
              ]}
            >
              <Logo {...(isShortScreen && { width: 130, height: 60 })} />
            </View>
            <View style={styles.content}>{children}</View>
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </LinearGradient>
  );
};

const spaceAbove = moderateScale(80);
const spaceBelow = moderateScale(40);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.dark },
  fill: { flex: 1 },
  fullHeight: { flexGrow: 1 },
  logo: {
    marginTop: spaceAbove,
    marginBottom: spaceBelow,
    alignItems: 'center',
    justifyContent: 'center',
  },
  smallLogo: { marginTop: 16, marginBottom: 16 },
  content: {
    flexGrow: 1,
    flexDirection: 'row',
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
  },
});
