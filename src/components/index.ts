export { theme as commonStyles } from '@/core/theme';
export { QuietButton, StrongButton, TrashButton } from './basics/actionButtons';
export { Button } from './basics/Button';
export {
  centeredContent,
  centeredFrame,
  MAX_CONTENT_WIDTH,
  MAX_FRAME_WIDTH,
} from './basics/centeredContent';
export { ContactNumber } from './basics/ContactNumber';
export { contrastEdge, contrastFill } from './basics/contrast';
export { Counter } from './basics/Counter';
export {
  LegendSwatch,
  chartStyles,
  DonutChart,
  Stroke,
  type ChartStyle,
  type Slice,
} from './basics/DonutChart';
export { Html } from './basics/Html';
export { Icon } from './basics/Icon';
export { useIsInFront, useSceneEvent } from './basics/inFront';
export { htmlToText, isMarkup } from './basics/markup';
export { PressArea } from './basics/PressArea';
export { Stars } from './basics/Stars';
export { Test } from './basics/Test';
export { Text, useFontSizes, useIsLargeText, useIsShortScreen } from './basics/Text';

export { BarButton } from './frame/BarButton';
export { FormScene, Section } from './frame/FormScene';
export { Header } from './frame/Header';
export { HomeContainer } from './frame/HomeContainer';
export { currentChat, LiveChatBar } from './frame/LiveChatBar';
export { RefreshFrame } from './frame/RefreshFrame';
export { DashboardContainer, SceneFrame } from './frame/SceneFrame';
export { TabIcon } from './frame/TabIcon';
export { useLoadOnReturn, useOnLeave, useOnReturn } from './frame/tabVisits';
export { Logo } from './logo/Logo';

export { AddressField } from './forms/AddressField';
export { AutocompleteTags, type TagFieldHandle } from './forms/AutocompleteTags';
export { CheckBox } from './forms/CheckBox';
export { ChoiceField } from './forms/ChoiceField';
export { chooseOne, chooseSome, type Option } from './forms/choices';
export { useCityField, useImpliedCity } from './forms/cityOfAddress';
export { DatePicker, type DatePickerHandle } from './forms/DatePicker';
export { DayRow } from './forms/DayRow';
export { hasUnsentInput, useDraft } from './forms/drafts';
export { Duration } from './forms/Duration';
export { Field, RequiredMark } from './forms/Field';
export { FieldAnchor, scrollToFirstMissing } from './forms/FieldAnchor';
export { FieldGroup, FullWidth } from './forms/FieldGroup';
export { fieldStyles } from './forms/fieldStyles';
export { FileBox } from './forms/FileBox';
export { FileField } from './forms/FileField';
export { FileList } from './forms/FileList';
export { FlexibleBookingTimeSlot } from './forms/FlexibleBookingTimeSlot';
export {
  deriveForm,
  createForm,
  commitPendingInputs,
  lockedRowProps,
  useField,
  useIsMissing,
  type Form,
} from './forms/form';
export { FormBody } from './forms/FormBody';
export { FormPage } from './forms/FormPage';
export { FormScrollView } from './forms/FormScrollView';
export { FormTextField } from './forms/FormTextField';
export { GooglePlaces } from './forms/GooglePlaces';
export { CheckMark, RadioMark, SwitchMark } from './forms/marks';
export { MomentRow } from './forms/MomentRow';
export { MultiplePicker, SinglePicker } from './forms/pickers';
export { Row, SwitchRow } from './forms/Row';
export { Slider } from './forms/Slider';
export { FormButtons, SubmitBar } from './forms/SubmitBar';
export { TagChip, TagInputStyles } from './forms/TagChip';
export { Tags } from './forms/Tags';
export { TextField } from './forms/TextField';
export { TextInput, type FieldHandle } from './forms/TextInput';
export type { LocationRecord } from './forms/useAddressLookup';
export { useFileViewer, type FileViewer } from './forms/useFileViewer';

export { Card, CardItem } from './lists/Card';
export { CheckBoxItem, RadioButtonItem } from './lists/ChoiceRow';
export { EmptyState, LoadFailure, PartFailure, useLoadFailure } from './lists/EmptyState';
export { Fact } from './lists/Fact';
export { List } from './lists/List';
export { ListItem } from './lists/ListItem';
export { RecordList } from './lists/RecordList';
export { SectionHeader } from './lists/SectionHeader';
export { Tabs } from './lists/Tabs';
export { ViewTabs } from './lists/ViewTabs';

export { bookingTypeFilterOptions } from './calendars/bookingTypes';
export { useWriteDay } from './calendars/dateTexts';
export { DayCalendar } from './calendars/DayCalendar';
export { MonthGrid, type MarkedDates } from './calendars/MonthGrid';
export { MonthlyCalendar } from './calendars/MonthlyCalendar';
export { usePager } from './calendars/usePager';
export { useToday } from './calendars/useToday';
export { WeeklyCalendar } from './calendars/WeeklyCalendar';

export { BottomSheet, type BottomSheetHandle } from './overlays/BottomSheet';
export { BusySpinner } from './overlays/BusySpinner';
export { ignoreDoubleTap } from './overlays/doubleTaps';
export { useBackKey } from './overlays/keys';
export { LightBoxModal } from './overlays/LightBoxModal';
export {
  CardButtons,
  CardText,
  CardTitle,
  DialogCard,
  MessageCard,
  useDismiss,
} from './overlays/MessageCard';
export { PopupMenu, PopupMenuProvider } from './overlays/PopupMenu';
export { Select } from './overlays/Select';
export { SlidingUpPanel } from './overlays/SlidingUpPanel';
export { Spinner, UploadSpinner } from './overlays/Spinner';
