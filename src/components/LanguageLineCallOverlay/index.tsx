import { FullForm } from './FullForm';
import { MinimizedBar } from './MinimizedBar';
import { useCallForm } from './useCallForm';
import { useCallPermission } from './useCallPermission';

export { CallProvider, useCallContext } from './CallProvider';
export { barHeight } from './MinimizedBar';
export { minimizeCall, useCallForm } from './useCallForm';

/** An immediate phone booking on the way to its interpreter, over whatever screen is open. */
export const LanguageLineCallOverlay = () => {
  const form = useCallForm();
  useCallPermission(form !== null);
  if (!form) return null;
  return form === 'bar' ? <MinimizedBar /> : <FullForm />;
};
