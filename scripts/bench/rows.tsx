/*
 * Shows a picker that is open from the start and has no animation, so the time until its first row
 * is visible is spent on loading and rendering `rows` options.
 */
import { registerRootComponent } from 'expo';
import { Provider } from 'react-redux';
import { SinglePicker } from '@/components';
import { store } from '@/store';

const count = Number(new URLSearchParams(location.search).get('rows'));
const options = Array.from({ length: count }, (_, value) => ({ value, label: `Row ${value}` }));

registerRootComponent(() => (
  <Provider store={store}>
    <SinglePicker
      visible
      fullHeight
      title="Rows"
      animationType="none"
      options={options}
      initialValue={options[0]}
      callbackCancel={() => {}}
      callbackSelectedValue={() => {}}
    />
  </Provider>
));
