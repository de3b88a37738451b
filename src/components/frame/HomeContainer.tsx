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

/** The frame of the login, password and registration screens. */
export const HomeContainer = ({ children, hideUserList }: Props) => {
  const { width, height } = useWindowDimensions();
  // On a phone in landscape, the logo would leave no room for the form.
  const isLow = width > height && height < 480;
  useEffect(() => CrashReporter.logScreen(), []);
  return (
    <LinearGradient colors={theme.backgroundLinearColors} style={styles.page}>
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <ScrollView
          contentContainerStyle={styles.scrolled}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
        >
          <View
            role="main"
            style={styles.scrolled}
            // Called only for touches outside of all controls. Returns false, so that the scroll
            // view around this still closes the keyboard.
            onStartShouldSetResponder={() => {
              hideUserList?.();
              return false;
            }}
          >
            <View
              style={[
                styles.logo,
                isLow ? styles.lowLogo : { minHeight: (height - above - below) / 6 },
              ]}
            >
              <Logo {...(isLow && { width: 130, height: 60 })} />
            </View>
            <View style={styles.content}>{children}</View>
          </View>
        </ScrollView>
      </KeyboardAvoidingView>
    </LinearGradient>
  );
};

const above = moderateScale(80);
const below = moderateScale(40);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.dark },
  fill: { flex: 1 },
  scrolled: { flexGrow: 1 },
  // The logo has the same position on the login, password and registration screens.
  logo: {
    marginTop: above,
    marginBottom: below,
    alignItems: 'center',
    justifyContent: 'center',
  },
  lowLogo: { marginTop: 16, marginBottom: 16 },
  // On tablets, the form isn't as wide as the screen.
  content: {
    flexGrow: 1,
    flexDirection: 'row',
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
  },
});
