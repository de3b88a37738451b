import type { ComponentType, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, ListItem, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';

type Props = {
  icon?: string;
  /** The icon's set, where it isn't the usual one. */
  iconSet?: ComponentType<any>;
  title?: string | null;
  /** Stands in place of the title. */
  children?: ReactNode;
  subTitle?: string;
  isBold?: boolean;
  onPress?: () => void;
  /** Stands at the right. */
  beside?: ReactNode;
  /** What screen readers say in place of the texts. */
  label?: string;
  hasLine?: boolean;
};

/** One fact of a booking: what it is stands small under it. One that nobody knows is left out. */
export const Row = ({
  icon,
  iconSet,
  title,
  children,
  subTitle,
  isBold,
  onPress,
  beside,
  label,
  hasLine,
}: Props) =>
  (!!title || !!children) && (
    <ListItem
      subTitle={subTitle}
      renderTitleComponent={() => (
        <>
          {children || (
            <Text style={[rowStyles.title, isBold && rowStyles.bold, !!onPress && rowStyles.link]}>
              {title}
            </Text>
          )}
        </>
      )}
      renderLeftComponent={() =>
        icon ? (
          <Icon
            set={iconSet}
            name={icon}
            size={moderateScale(iconSet ? 20 : 22)}
            color={theme.textColor.gray}
          />
        ) : null
      }
      renderRightComponent={beside ? () => <>{beside}</> : undefined}
      renderSeparatorComponent={hasLine ? () => <View style={rowStyles.line} /> : undefined}
      onPress={onPress}
      accessibilityLabel={label}
      listItemSubTitleStyle={rowStyles.subTitle}
    />
  );

export const rowStyles = StyleSheet.create({
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  bold: { fontFamily: theme.fonts.bold },
  link: { color: theme.colors.dark, textDecorationLine: 'underline' },
  subTitle: { color: theme.textColor.dark },
  line: { height: 0.5, backgroundColor: theme.borderColors.medium },
});
