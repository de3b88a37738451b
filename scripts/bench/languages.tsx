/*
 * Fills the store with as many numbered languages as `rows` in the URL says, and only then draws
 * the screen for choosing one of them.
 */
import { SelectLanguages } from '@/screens/booking-create/selection/SelectLanguages';
import { store } from '@/store';
import { drawScreen } from './screen';

const count = Number(new URLSearchParams(location.search).get('rows'));
const payload = Array.from({ length: count }, (_, id) => ({
  id,
  name: `Language ${id}`,
  language: `Language ${id}`,
}));
store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload });

drawScreen(<SelectLanguages pageParam={{ type: 'single', selectionsHandler: () => {} }} />);
