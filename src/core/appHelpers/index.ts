export { handleDuration } from './durations';
export { getLanguages, type LanguageOption } from './languages';
export { handlBookingIssueVerbiage, isImportantNotification } from './notifications';
export { getInfo, openApp } from './edition';
export { handleAccesability, splitTextFoVoiceOver } from './spokenTexts';
