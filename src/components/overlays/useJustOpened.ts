import { useEffect, useState } from 'react';

const DOUBLE_TAP = 400;

/** Many people tap twice: whether the second tap may still come, which means what opened this. */
export const useJustOpened = () => {
  const [isNew, setNew] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setNew(false), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, []);
  return isNew;
};
