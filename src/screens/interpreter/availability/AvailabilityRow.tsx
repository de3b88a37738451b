/*
 * Shows whether the interpreter is available and lets them change it. The row prefers a requested
 * state, kept locally, over the one in the store, so that the switch reacts before the server
 * answers. Switching on opens a dialog that asks for the end and sends the request itself, while
 * switching off is sent from here. When loading ends or the choice is cancelled, the local state
 * is dropped and the store's value shows again.
 */
import { useCallback, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { centeredContent, ListItem, SwitchMark, Text } from '@/components';
import { Config } from '@/core/config';
import { dateText } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

/** The switch that lets the agency assign immediate bookings without asking the interpreter. */
export function AvailabilityRow() {
  const { interpreter, isFetching, isLoading } = useStore(({ user }) => ({
    interpreter: user.userDetails?.translator_data,
    isFetching: user.isFetching,
    isLoading: user.loading,
  }));
  const { setAvailability } = useActions(userModule);
  const isAvailable = !!interpreter?.available;
  const { isTranslatorAvailable, setRequested, clearRequested } = useOptimisticSwitch(
    isAvailable,
    isLoading,
  );
  // This return has to stay below the hooks, since React needs the same hooks at each render.
  if (!interpreter?.availability_switch || Config.AVAILABILITY !== 'true') return null;

  // There are three cases. From off, the switch goes on and the dialog opens; its `onFinished` has
  // nothing to do, as the end of loading reveals the saved state. From a saved on, the change is
  // sent. If on was merely requested, there is nothing stored to switch off, so only the request
  // is dropped.
  const toggleAvailability = () => {
    if (!isTranslatorAvailable) {
      setRequested(true);
      Router.open('availability', { onFinished: () => {}, onCancelled: clearRequested });
    } else if (isAvailable) {
      setRequested(false);
      setAvailability({ availability: { available: false, available_for_hours: 0 } });
    } else clearRequested();
  };

  // False while the interpreter is unavailable, which hides the line about the end even if the
  // profile still contains a time.
  const until = isAvailable && dateText(interpreter.available_until, 'HH:mm');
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

/** Shows the requested state until the request has finished, then the saved one. */
function useOptimisticSwitch(isSaved: boolean, isLoading: boolean) {
  // Undefined means that nothing is requested. A requested `false` differs from that, which is why
  // the result below uses `??`: with `||`, switching off would show the saved on until the answer
  // came.
  const [requested, setRequested] = useState<boolean>();
  const [wasLoading, setWasLoading] = useState(isLoading);
  // Setting state during rendering lets React start over before it shows anything, so an outdated
  // request isn't visible for a moment. The comparison prevents an endless loop. Only the change
  // from loading to not loading drops the request, and the flag covers the user's data as a whole,
  // not just the availability.
  if (wasLoading !== isLoading) {
    setWasLoading(isLoading);
    if (!isLoading) setRequested(undefined);
  }
  // Keeps the same identity between renders, so the effect below subscribes only once.
  const clearRequested = useCallback(() => setRequested(undefined), []);
  useEffect(() => EventBus.on('EVENT_AVAILABILITY_IS_OFF', clearRequested), [clearRequested]);
  return { isTranslatorAvailable: requested ?? isSaved, setRequested, clearRequested };
}

const styles = StyleSheet.create({
  bar: {
    borderBottomWidth: 1,
    borderColor: theme.colors.grey,
    backgroundColor: theme.colors.lightPrimary,
  },
  row: { ...centeredContent, minHeight: 60, paddingHorizontal: 16 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  until: { marginTop: 2, color: theme.colors.darkGray },
  time: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  mark: { width: 46, height: 28, alignItems: 'center', justifyContent: 'center' },
});
