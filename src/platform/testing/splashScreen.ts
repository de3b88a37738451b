export const preventAutoHideAsync = async () => {};
export const setOptions = () => {};
export const hide = () => {};
