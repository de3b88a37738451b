import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { Text } from '../basics/Text';

type Props = {
  children?: ReactNode;
  headerTitle?: string;
  /** Replaces the default header. */
  headerTitleComponent?: () => ReactElement | null;
  hideBulletIcon?: boolean;
  listContainerStyle?: StyleProp<ViewStyle>;
  headerContainerStyle?: StyleProp<ViewStyle>;
  headerTitleStyle?: StyleProp<TextStyle>;
};

export const List = ({
  children,
  headerTitle,
  headerTitleComponent,
  hideBulletIcon,
  listContainerStyle,
  headerContainerStyle,
  headerTitleStyle,
}: Props) => {
  const header = !!headerTitle && (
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
  );
  return (
    <View style={listContainerStyle}>
      {headerTitleComponent ? headerTitleComponent() : header}
      {children}
    </View>
  );
};

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    // Align the bullet with the first line of a long title.
    alignItems: 'baseline',
    padding: moderateScale(20),
    backgroundColor: theme.colors.light,
  },
  bullet: { marginRight: moderateScale(8) },
  title: { flexShrink: 1, color: theme.textColor.dark, fontFamily: theme.fonts.bold },
});
