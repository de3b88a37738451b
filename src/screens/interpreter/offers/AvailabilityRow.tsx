/*
 * Shows a switch for immediate bookings and, while it is on, the time until which the interpreter
 * is available. Switching on opens a screen to complete the choice, whereas switching off is sent
 * to the store directly. Meanwhile `useSwitch` lays the wished position over the stored one, and
 * drops the wish when loading ends, the screen is cancelled or the event bus reports that
 * availability is off.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ListItem, SwitchMark, Text, column } from '@/components';
import { Config } from '@/core/config';
import { dateText } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

/** Lets the agency give immediate bookings to an interpreter without asking first. */
export function AvailabilityRow() {
  const { person, isFetching, isLoading } = useStore(({ user }) => ({
    person: user.userDetails?.translator_data,
    isFetching: user.isFetching,
    isLoading: user.loading,
  }));
  const { setAvailability } = useActions(userModule);
  const isAvailable = !!person?.available;
  const { isTranslatorAvailable, wish, forgetWish } = useSwitch(isAvailable, isLoading);
  // The check comes after the hooks, because React needs them to run in the same order on every
  // render. The setting is compared with the text 'true', so other values hide the row.
  if (!person?.availability_switch || Config.AVAILABILITY !== 'true') return null;

  // There are three cases. A switch shown as off moves on and opens the screen. One shown as on
  // and stored as on moves off and sends the change. One shown as on but stored as off rests only
  // on a wish, so the wish is dropped without a request.
  const toggleAvailability = () => {
    if (!isTranslatorAvailable) {
      wish(true);
      // Finishing needs no action here: the wish stays until a load ends. Cancelling has to drop
      // it, or the switch would stay on with nothing stored.
      Router.open('availability', { onFinished: () => {}, onCancelled: forgetWish });
    } else if (isAvailable) {
      wish(false);
      setAvailability({ availability: { available: false, available_for_hours: 0 } });
    } else forgetWish();
  };

  // False while unavailable, so the subtitle is left out.
  const until = isAvailable && dateText(person.available_until, 'HH:mm');
  return (
    <View style={styles.bar}>
      <ListItem
        role="switch"
        checked={isTranslatorAvailable}
        disabled={isFetching}
        onPress={toggleAvailability}
        listItemContainerStyle={styles.row}
        renderTitleComponent={() => (
          <Text tag="h3" style={styles.title}>
            {get('IM_AVAILABLE_FOR_EMERGENCY')}
          </Text>
        )}
        renderSubTitleComponent={() =>
          !!until && (
            <Text style={styles.until}>
              {`${get('YOU_ARE_AVAILABLE_UNTIL')} `}
              <Text style={styles.time}>{until}</Text>
            </Text>
          )
        }
        renderRightComponent={() => (
          <View style={styles.mark}>
            {isFetching ? (
              <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />
            ) : (
              <SwitchMark isOn={isTranslatorAvailable} />
            )}
          </View>
        )}
      />
    </View>
  );
}

/** The switch obeys at once, and shows what is stored as soon as that is known again. */
function useSwitch(isStored: boolean, isLoading: boolean) {
  // Undefined means no wish, while false is the wish to switch off.
  const [wished, wish] = useState<boolean>();
  const [wasLoading, setWasLoading] = useState(isLoading);
  // Compares with the previous render to notice the change, and setting state here makes React
  // render again before the children do. Only the step from loading to not loading clears the
  // wish; the start of a load keeps it. Without updating `wasLoading`, the condition would stay
  // true and rendering would repeat.
  if (wasLoading !== isLoading) {
    setWasLoading(isLoading);
    if (!isLoading) wish(undefined);
  }
  // The outer function is the initializer that React calls once, and the inner one is the value it
  // keeps. The listener therefore keeps its identity, so removing it finds the function that was
  // added.
  const [forgetWish] = useState(() => () => wish(undefined));
  useEffect(() => {
    EventBus.on('EVENT_AVAILABILITY_IS_OFF', forgetWish);
    return () => EventBus.removeListener('EVENT_AVAILABILITY_IS_OFF', forgetWish);
  }, [forgetWish]);
  // `??` lets a wish of false win over a stored true; `||` would ignore it.
  return { isTranslatorAvailable: wished ?? isStored, wish, forgetWish };
}

const styles = StyleSheet.create({
  bar: {
    borderBottomWidth: 1,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.lightPrimary,
  },
  row: { ...column, minHeight: 60, paddingHorizontal: 16 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  until: { marginTop: 2, color: theme.colors.darkGray },
  time: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  mark: { width: 46, height: 28, alignItems: 'center', justifyContent: 'center' },
});
