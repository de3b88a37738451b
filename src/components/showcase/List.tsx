/*
 * Shows lists with a header and rows in different fillings. The first list goes from a full row to
 * a bare one, and the second uses long German texts to show how titles and values share the width.
 */
import { View } from 'react-native';
import type { Example } from '.';
import { theme } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { List } from '../lists/List';
import { ListItem } from '../lists/ListItem';
import { Text } from '../basics/Text';

/**
 * Makes a row pressable without any effect; rows that leave out `onPress` show the other case.
 */
const press = () => {};
/**
 * The rows take functions for their parts, so the line and the chevron are functions too and can
 * be shared by several rows.
 */
const line = () => <View style={{ height: 1, backgroundColor: theme.borderColors.light }} />;
const chevron = () => <Icon name="chevron-forward" size={18} color={theme.textColor.gray} />;

export default [
  {
    title: 'A header, rows with icons, subtitles, values and lines',
    // The first row fills both sides and has a subtitle, the second has a value in place of the
    // chevron, and the last has only a title.
    render: () => (
      <List headerTitle="My account">
        <ListItem
          title="Profile"
          subTitle="Name, phone number, address"
          onPress={press}
          renderLeftComponent={() => <Icon name="person" size={20} color={theme.colors.primary} />}
          renderRightComponent={chevron}
          renderSeparatorComponent={line}
        />
        <ListItem
          title="Due date"
          onPress={press}
          renderRightComponent={() => <Text>2026-01-14</Text>}
          renderSeparatorComponent={line}
        />
        <ListItem title="A row that can't be pressed" />
      </List>
    ),
  },
  {
    title: 'A header without its bullet, and long rows',
    // The last row has a long text on both sides, the hardest case for the layout; the header is a
    // single long word that offers no space to break at.
    render: () => (
      <List headerTitle="Benachrichtigungseinstellungen" hideBulletIcon>
        <ListItem
          title="Benachrichtigungen über Terminänderungen auch per E-Mail an die Abteilung senden"
          onPress={press}
          renderRightComponent={chevron}
        />
        <ListItem
          title="Auftraggeber"
          renderRightComponent={() => <Text>Klinikum Nord, Ambulanz für Kinder und Jugend</Text>}
        />
      </List>
    ),
  },
] satisfies Example[];
