import { Children, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { Button, centeredContent, Icon, ListItem, Text } from '@/components';
import type { IconSet } from '@/components/basics/iconSets';
import { RowErrorBoundary } from '@/components/lists/RecordList';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';
import { cardStyles } from '../../card/parts';
import type { DetailsActions } from '../actions';
import type { Details } from '../details';

/** What every section gets: the booking as the user may see it, and what can be done with it. */
type SectionProps = { details: Details; actions: DetailsActions };

/** A part of the details. It returns nothing where the booking or the user has no use for it. */
export type Section = (props: SectionProps) => ReactNode;

/** Sections one under the other. One that can't be drawn leaves the others standing. */
export const Parts = ({ of: parts, ...both }: SectionProps & { of: Section[] }) =>
  parts.map((Part, index) => (
    <RowErrorBoundary key={index} item={both.details.booking}>
      <Part {...both} />
    </RowErrorBoundary>
  ));

/** Holds the rows of one theme together. */
export const Box = ({ children }: { children: ReactNode }) => (
  <View style={[cardStyles.card, styles.room]}>{children}</View>
);

type Props = {
  icon?: string;
  /** The icon's set, where it isn't the usual one. */
  iconSet?: IconSet;
  title?: string | null;
  /** Stands in place of the title. */
  children?: ReactNode;
  subTitle?: string;
  /** One looks for it on the day: where, whom, in which language. It stands out from references. */
  isMain?: boolean;
  onPress?: () => void;
  /** Stands at the right. */
  beside?: ReactNode;
  /** What screen readers say in place of the texts. */
  label?: string;
  hasLine?: boolean;
};

/** One fact of a booking: what it is stands small under it. One that nobody knows is left out. */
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

/** A file that opens in the device's viewer. */
export const FileRow = ({ file, title = file.name, actions }: FileRowProps) => (
  <Detail
    icon="attach"
    title={title || get('ATTACHMENT')}
    onPress={file.path ? () => actions.onViewAttachments(file) : undefined}
  />
);

type ActionButtonProps = {
  /** A translation key. */
  title: TextKey;
  /** What is next to do is the one strong button. What turns something down is red, and never strong. */
  kind?: 'next' | 'other' | 'against';
  /** Takes the room that its row has left. */
  block?: boolean;
  onPress: () => void;
};

const looks = {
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
    {...looks[kind]}
    titleStyle={kind === 'other' && styles.dusky}
    containerStyle={kind === 'against' && styles.paleRed}
    onPress={onPress}
  />
);

type NextBarProps = { children: ReactNode; style?: StyleProp<ViewStyle> };

/**
 * Under the whole booking: the bar is as wide as the screen, its buttons as the cards. Where they have the
 * room they stand beside each other, or a phone on its side would show nothing else.
 */
export const NextBar = ({ children, style }: NextBarProps) => (
  <View style={styles.bar}>
    <View style={[styles.next, style]}>
      {Children.map(children, (step) => step && <View style={styles.step}>{step}</View>)}
    </View>
  </View>
);

/** Where buttons stand under the facts that they belong to. */
export const buttonRoom = StyleSheet.create({
  inside: { padding: 8, gap: 8 },
});

const styles = StyleSheet.create({
  room: { paddingVertical: 6, paddingHorizontal: 6 },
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
