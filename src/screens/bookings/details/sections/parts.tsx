import { Children, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { Button, centeredContent, Icon, ListItem, Text } from '@/components';
import type { IconSet } from '@/components/basics/iconSets';
import { RowErrorBoundary } from '@/components/lists/RowErrorBoundary';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';
import { cardStyles } from '../../card/parts';
import type { DetailsActions } from '../actions';
import type { Details } from '../details';

type SectionProps = { details: Details; actions: DetailsActions };

/** A part of the details. It renders nothing if it doesn't apply to the booking or the user. */
export type Section = (props: SectionProps) => ReactNode;

/** Renders sections one below the other. If one throws, the others stay visible. */
export const Sections = ({ of: sections, ...sectionProps }: SectionProps & { of: Section[] }) =>
  sections.map((Component, index) => (
    <RowErrorBoundary key={index} item={sectionProps.details.booking}>
      <Component {...sectionProps} />
    </RowErrorBoundary>
  ));

export const Box = ({ children }: { children: ReactNode }) => (
  <View style={[cardStyles.card, styles.box]}>{children}</View>
);

type Props = {
  icon?: string;
  iconSet?: IconSet;
  title?: string | null;
  /** Shown instead of `title`. */
  children?: ReactNode;
  subTitle?: string;
  /** Makes the row stand out, for facts that are needed on the day of the booking. */
  isMain?: boolean;
  onPress?: () => void;
  beside?: ReactNode;
  /** The text for screen readers, which replaces the visible texts. */
  label?: string;
  hasLine?: boolean;
};

/** Renders nothing if there is neither a title nor children. */
export const Detail = ({
  icon,
  iconSet,
  title,
  children,
  subTitle,
  isMain,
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
            <Text
              tag={isMain ? 'h3' : 'h4'}
              style={[rowStyles.title, isMain && rowStyles.main, !!onPress && rowStyles.link]}
            >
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
            color={isMain ? theme.colors.primary : theme.textColor.gray}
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
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.regular },
  main: { fontFamily: theme.fonts.bold },
  link: { color: theme.colors.dark, textDecorationLine: 'underline' },
  subTitle: { color: theme.textColor.dark },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.borderColors.medium },
});

type FileRowProps = { file: StoredFile; title?: string | null; actions: DetailsActions };

export const FileRow = ({ file, title = file.name, actions }: FileRowProps) => (
  <Detail
    icon="attach"
    title={title || get('ATTACHMENT')}
    onPress={file.path ? () => actions.onViewAttachments(file) : undefined}
  />
);

type ActionButtonProps = {
  title: TextKey;
  /**
   * `next` is the next step, the only button in the strong colour. `against` rejects or cancels
   * something, and is red on a pale background.
   */
  kind?: 'next' | 'other' | 'against';
  block?: boolean;
  onPress: () => void;
};

const buttonStyles = {
  next: { color: 'primary', textColor: 'light' },
  other: { color: 'grey' },
  against: { color: 'transparent', textColor: 'danger' },
};

export const ActionButton = ({ title, kind = 'other', block, onPress }: ActionButtonProps) => (
  <Button
    noMargin
    round
    block={block}
    title={get(title)}
    {...buttonStyles[kind]}
    titleStyle={kind === 'other' && styles.dusky}
    containerStyle={kind === 'against' && styles.paleRed}
    onPress={onPress}
  />
);

type NextStepBarProps = { children: ReactNode; style?: StyleProp<ViewStyle> };

/**
 * Places the buttons side by side if there is room: stacked, they would fill a phone in landscape.
 */
export const NextStepBar = ({ children, style }: NextStepBarProps) => (
  <View style={styles.bar}>
    <View style={[styles.next, style]}>
      {Children.map(children, (step) => step && <View style={styles.step}>{step}</View>)}
    </View>
  </View>
);

/** Adds space around and between the buttons in a `Box`. */
export const ButtonArea = ({ children }: { children: ReactNode }) => (
  <View style={styles.buttonArea}>{children}</View>
);

const styles = StyleSheet.create({
  box: { paddingVertical: 6, paddingHorizontal: 6 },
  buttonArea: { padding: 8, gap: 8 },
  bar: { borderTopWidth: 1, borderColor: theme.colors.grey, backgroundColor: theme.colors.white },
  next: {
    ...centeredContent,
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingTop: 10,
    paddingHorizontal: 12,
    paddingBottom: 12,
    gap: 8,
  },
  step: { flexGrow: 1, flexBasis: 280 },
  dusky: { color: theme.colors.dusky },
  paleRed: { backgroundColor: '#FBE7E6' },
});
