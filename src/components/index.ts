// Text, icons, and what can be pressed
export { Button, QuietButton, StrongButton, TrashButton } from './basics/Button';
export { column, COLUMN } from './basics/column';
export { ContactNumber } from './basics/ContactNumber';
export { Counter } from './basics/Counter';
export { Html, isMarkup, wordsIn } from './basics/Html';
export { Icon } from './basics/Icon';
export { PressArea } from './basics/PressArea';
export { InkMark, inks, Ring, Stroke, type Ink, type Slice } from './basics/Ring';
export { Stars } from './basics/Stars';
export { Test } from './basics/Test';
export { Text, useFontSizes, useLargeText, useLowScreen } from './basics/Text';
export { theme as commonStyles } from '@/core/theme';

// What a screen stands in
export { FormScene, Section } from './frame/FormScene';
export { BarButton, Header } from './frame/Header';
export { HomeContainer } from './frame/HomeContainer';
export { LiveChatBar } from './frame/notices';
export { RefreshFrame } from './frame/RefreshFrame';
export { DashboardContainer, SceneFrame } from './frame/SceneFrame';
export { TabIcon } from './frame/TabIcon';
export { useVisits, useWhenLeft, Visit } from './frame/Visit';
export { Logo } from './logo/Logo';

// Fields, and the buttons under them
export { AutocompleteTags, type TagFieldHandle } from './forms/AutocompleteTags';
export { CheckBox, CheckMark, RadioMark, SwitchMark } from './forms/CheckBox';
export { DatePicker, type DatePickerHandle } from './forms/DatePicker';
export { ChoiceField, Field, fieldStyles, RequiredMark, TextField } from './forms/Field';
export { FileBox, FileField, FileList, useFileViewer, type FileViewer } from './forms/files';
export { FlexibleBookingTimeSlot } from './forms/FlexibleBookingTimeSlot';
export {
  AddressField,
  GooglePlaces,
  useCityBeside,
  useCityWithin,
  type LocationRecord,
} from './forms/GooglePlaces';
export { MultiplePicker, SinglePicker } from './forms/pickers';
export {
  chooseOne,
  chooseSome,
  DayRow,
  MomentRow,
  Row,
  SwitchRow,
  Tags,
  type Option,
} from './forms/Row';
export { Slider } from './forms/Slider';
export { draftOf } from './forms/drafts';
export {
  continueForm,
  createForm,
  finishTyping,
  lockedRow,
  useField,
  useIsMissing,
  type Form,
} from './forms/form';
export { FormBody } from './forms/FormBody';
export { FormPage, Group, Place, showFirst, TypedField, Wide } from './forms/FormPage';
export { FormButtons, SubmitBar } from './forms/SubmitBar';
export { TagChip, TagInputStyles } from './forms/TagChip';
export { TextInput, type FieldHandle } from './forms/TextInput';
export { Duration } from './forms/Wheel';

// Lists, and what stands where there is nothing to show
export { Card, CardItem, Fact } from './lists/Card';
export { CheckBoxItem, RadioButtonItem } from './lists/ChoiceRow';
export { EmptyState, LoadFailure, PartFailure, useLoadFailure } from './lists/EmptyState';
export { List, ListItem } from './lists/List';
export { RecordList, RowGuard } from './lists/RecordList';
export { SectionHeader } from './lists/SectionHeader';
export { Tabs, ViewTabs } from './lists/Tabs';

// Calendars
export { bookingTypeFilterOptions, bookingTypeNames } from './calendars/entries';
export { DayCalendar, usePages } from './calendars/DayCalendar';
export { MonthGrid, MonthlyCalendar, type MarkedDates } from './calendars/MonthlyCalendar';
export { useToday, useWriteDay } from './calendars/period';
export { WeeklyCalendar } from './calendars/WeeklyCalendar';

// What lies over a screen: messages, dialogs, menus, sheets
export {
  BottomSheet,
  SlidingUpPanel,
  type BottomSheetHandle,
  type SlidingUpPanelHandle,
} from './overlays/BottomSheet';
export { BusySpinner } from './overlays/BusySpinner';
export { useBackKey } from './overlays/keys';
export {
  CardButtons,
  CardText,
  CardTitle,
  DialogCard,
  LightBoxModal,
  MessageCard,
  useAnswer,
} from './overlays/MessageCard';
export { PopupMenu, PopupMenuProvider } from './overlays/PopupMenu';
export { Select } from './overlays/Select';
export { Spinner, UploadSpinner } from './overlays/Spinner';
export { ToastHost } from './overlays/ToastHost';
