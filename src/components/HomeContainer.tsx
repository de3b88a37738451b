import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, type ReactNode } from 'react';
import { KeyboardAvoidingView, Platform, ScrollView, StyleSheet, View } from 'react-native';
import { CrashReporter } from '@/core/crashReporter';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Logo } from './Logo';

type Props = {
  children?: ReactNode;
  /** A touch began where no control is: what hangs open over the form may close. */
  hideUserList?: () => void;
};

/** The frame of the screens before the app's tabs. */
export const HomeContainer = ({ children, hideUserList }: Props) => {
  useEffect(() => CrashReporter.logScreen(), []);
  return (
    <LinearGradient
      colors={theme.backgroundLinearColors}
      style={styles.page}
      // Asked only when no control under the finger took the touch, and never takes it itself.
      onStartShouldSetResponder={() => {
        hideUserList?.();
        return false;
      }}
    >
      <KeyboardAvoidingView
        behavior={Platform.OS === 'ios' ? 'padding' : undefined}
        style={styles.fill}
      >
        <ScrollView
          contentContainerStyle={styles.scrolled}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
        >
          <View style={styles.logo}>
            <Logo />
          </View>
          <View style={styles.content}>{children}</View>
        </ScrollView>
      </KeyboardAvoidingView>
    </LinearGradient>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.dark },
  fill: { flex: 1 },
  scrolled: { flexGrow: 1 },
  // Logo and form share only the room that neither needs: a high one may push the other down.
  logo: {
    flexGrow: 2,
    marginTop: moderateScale(80),
    marginBottom: moderateScale(40),
    alignItems: 'center',
    justifyContent: 'center',
  },
  // On a tablet a form stays as wide as a hand reads it.
  content: {
    flexGrow: 10,
    flexDirection: 'row',
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
  },
});
