/*
 * Converts an interpreter's notification settings between two records of the profile and one flat
 * map of booleans. savedSwitches builds the map, visibleSwitches picks the names to show from its
 * current values, and toProfileChanges splits it into the two records again. A name's ending,
 * `Conflicted` or not, decides the record for both reading and writing, so renaming a switch can
 * move its field.
 */
import { isFlagOn } from '@/core/serverValues';
import type { User } from '@/store/user/records';

/** The switches of an interpreter's notification settings, with their fields on the server. */
export const switchTable = {
  notification: { title: 'RECEIVE_NOTIFICATIONS', field: 'notify' },
  emergency: { title: 'RECEIVE_EMERGENCY_BOOKING', field: 'notify_emergency' },
  nightTime: { title: 'RECEIVE_NOTIFICATIONS_NIGHT', field: 'notify_nighttime' },
  receivedGroupConflicted: {
    title: 'RECEIVE_GROUP_CONFLICTED_BOOKING',
    field: 'accept_group_booking_on_conflicted_times',
  },
  receivedSingleConflicted: {
    title: 'RECEIVE_SINGLE_CONFLICTED_BOOKING',
    field: 'accept_single_booking_on_conflicted_times',
  },
  receivedPhysicalConflicted: {
    title: 'RECEIVE_PHYSICAL_CONFLICTED_BOOKING',
    field: 'accept_physical_booking_on_conflicted_times',
  },
  receivedRemoteConflicted: {
    title: 'RECEIVE_REMOTE_CONFLICTED_BOOKING',
    field: 'accept_remote_booking_on_conflicted_times',
  },
  receivedLongerConflicted: {
    title: 'RECEIVE_LONGER_CONFLICTED_BOOKING',
    field: 'accept_longer_booking_on_conflicted_times',
  },
};
type SwitchName = keyof typeof switchTable;
export type Switches = Record<SwitchName, boolean>;

const allSwitches = Object.keys(switchTable) as SwitchName[];
const conflictSwitches = allSwitches.filter((name) => name.endsWith('Conflicted'));
const basicSwitches = allSwitches.filter((name) => !name.endsWith('Conflicted'));

/** The switches to show. Hidden ones keep their values, which are saved as well. */
export const visibleSwitches = (switches: Switches) =>
  allSwitches.filter((name) => {
    if (name === 'receivedPhysicalConflicted' || name === 'receivedRemoteConflicted')
      return switches.receivedSingleConflicted;
    if (name === 'receivedLongerConflicted')
      return switches.receivedPhysicalConflicted || switches.receivedRemoteConflicted;
    return true;
  });

export const savedSwitches = (user: User | null): Switches => {
  const isOn = (name: SwitchName) => {
    const saved: Record<string, unknown> | null | undefined = conflictSwitches.includes(name)
      ? user?.translator_data
      : user?.translator_notification_setting;
    // The default stands in only for null or undefined, also when the user or the record is
    // missing: off for each switch but `receivedGroupConflicted`, which is then on. A saved 0 is
    // not missing and stays off.
    return isFlagOn(saved?.[switchTable[name].field] ?? name === 'receivedGroupConflicted');
  };
  return Object.fromEntries(allSwitches.map((name) => [name, isOn(name)])) as Switches;
};

/**
 * Gives booleans whatever form the value was read in, so a field saved as 0 goes back as `false`.
 * Each record holds only the fields of `switchTable`.
 */
export const toProfileChanges = (switches: Switches) => {
  const fieldsOf = (names: SwitchName[]) =>
    Object.fromEntries(names.map((name) => [switchTable[name].field, switches[name]]));
  return {
    translator_data: fieldsOf(conflictSwitches),
    translator_notification_setting: fieldsOf(basicSwitches),
  };
};
