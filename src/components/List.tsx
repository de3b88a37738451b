/*
 * Draws a header above whatever children it is given. The header is the caller's own or a title
 * with an optional bullet, and without either the children stand alone. It neither scrolls nor
 * repeats anything.
 */
import FontAwesome from '@expo/vector-icons/FontAwesome';
import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Icon } from './Icon';
import { Text } from './Text';

type Props = {
  children?: ReactNode;
  /**
   * Missing or empty, it leaves out the whole header, bullet and background included.
   */
  headerTitle?: string;
  /** Draws the whole header in place of the title. */
  headerTitleComponent?: () => ReactElement | null;
  /**
   * Concerns the built-in header only, as do the styles for header and title.
   */
  hideBulletIcon?: boolean;
  listContainerStyle?: StyleProp<ViewStyle>;
  headerContainerStyle?: StyleProp<ViewStyle>;
  headerTitleStyle?: StyleProp<TextStyle>;
};

/**
 * A given `headerTitleComponent` wins even if it returns null; the title doesn't step in then. It
 * is called as a plain function, so hooks in it would count as hooks of the list.
 */
export const List = ({
  children,
  headerTitle,
  headerTitleComponent,
  hideBulletIcon,
  listContainerStyle,
  headerContainerStyle,
  headerTitleStyle,
}: Props) => (
  <View style={listContainerStyle}>
    {headerTitleComponent
      ? headerTitleComponent()
      : !!headerTitle && (
          <View style={[styles.header, headerContainerStyle]}>
            {!hideBulletIcon && (
              <Icon
                set={FontAwesome}
                name="circle"
                size={moderateScale(10)}
                color={theme.colors.primary}
                style={styles.bullet}
              />
            )}
            <Text role="heading" style={[styles.title, headerTitleStyle]}>
              {headerTitle}
            </Text>
          </View>
        )}
    {children}
  </View>
);

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: moderateScale(20),
    backgroundColor: theme.colors.light,
  },
  bullet: { marginRight: moderateScale(8) },
  title: { flexShrink: 1, color: theme.textColor.dark, fontFamily: theme.fonts.bold },
});
