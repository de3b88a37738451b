/**
 * The reasons that iOS shows when the app requests a permission. The language codes are those of
 * iOS.
 */
export const permissionTexts = {
  en: {
    calendar: 'Your bookings can be added to your calendar.',
    camera: 'The camera is used for photos that you attach and in video meetings.',
    location: 'Your location is used to suggest addresses and to check you in at a booking.',
    locationAlways:
      'Your location is used to suggest addresses and to check you in at a booking, also while the app is closed.',
    microphone: 'The microphone is used in calls and video meetings.',
    photos: 'Your photos are opened so that you can attach one.',
    savedPhotos: 'A picture that you save is added to your photos.',
  },
  sv: {
    calendar: 'Dina bokningar kan läggas in i din kalender.',
    camera: 'Kameran används för bilder som du bifogar och i videomöten.',
    location:
      'Din plats används för att föreslå adresser och för att checka in dig vid en bokning.',
    locationAlways:
      'Din plats används för att föreslå adresser och för att checka in dig vid en bokning, även när appen är stängd.',
    microphone: 'Mikrofonen används i samtal och videomöten.',
    photos: 'Dina bilder öppnas så att du kan bifoga en av dem.',
    savedPhotos: 'En bild som du sparar läggs till bland dina bilder.',
  },
  da: {
    calendar: 'Dine bestillinger kan lægges ind i din kalender.',
    camera: 'Kameraet bruges til billeder, som du vedhæfter, og i videomøder.',
    location:
      'Din placering bruges til at foreslå adresser og til at checke dig ind ved en bestilling.',
    locationAlways:
      'Din placering bruges til at foreslå adresser og til at checke dig ind ved en bestilling, også når appen er lukket.',
    microphone: 'Mikrofonen bruges i opkald og videomøder.',
    photos: 'Dine billeder åbnes, så du kan vedhæfte et af dem.',
    savedPhotos: 'Et billede, som du gemmer, føjes til dine billeder.',
  },
  nb: {
    calendar: 'Bestillingene dine kan legges inn i kalenderen din.',
    camera: 'Kameraet brukes til bilder som du legger ved, og i videomøter.',
    location:
      'Posisjonen din brukes til å foreslå adresser og til å sjekke deg inn på en bestilling.',
    locationAlways:
      'Posisjonen din brukes til å foreslå adresser og til å sjekke deg inn på en bestilling, også når appen er lukket.',
    microphone: 'Mikrofonen brukes i samtaler og videomøter.',
    photos: 'Bildene dine åpnes, slik at du kan legge ved et av dem.',
    savedPhotos: 'Et bilde som du lagrer, legges til i bildene dine.',
  },
  de: {
    calendar: 'Ihre Buchungen können in Ihren Kalender eingetragen werden.',
    camera: 'Die Kamera wird für Fotos, die Sie anhängen, und in Videogesprächen verwendet.',
    location:
      'Ihr Standort wird verwendet, um Adressen vorzuschlagen und Sie bei einer Buchung einzuchecken.',
    locationAlways:
      'Ihr Standort wird verwendet, um Adressen vorzuschlagen und Sie bei einer Buchung einzuchecken, auch wenn die App geschlossen ist.',
    microphone: 'Das Mikrofon wird in Anrufen und Videogesprächen verwendet.',
    photos: 'Ihre Fotos werden geöffnet, damit Sie eines anhängen können.',
    savedPhotos: 'Ein Bild, das Sie sichern, wird zu Ihren Fotos hinzugefügt.',
  },
};

export type PermissionTexts = typeof permissionTexts.en;

/**
 * The permission texts in the format of Expo's configuration. iOS shows its own dialogs and pickers
 * in the app only in the languages that are listed here.
 */
export const locales = Object.fromEntries(
  Object.entries(permissionTexts).map(([language, texts]) => [
    language,
    {
      ios: {
        NSCalendarsFullAccessUsageDescription: texts.calendar,
        NSCalendarsUsageDescription: texts.calendar,
        NSCameraUsageDescription: texts.camera,
        NSLocationAlwaysAndWhenInUseUsageDescription: texts.locationAlways,
        NSLocationWhenInUseUsageDescription: texts.location,
        NSMicrophoneUsageDescription: texts.microphone,
        NSPhotoLibraryAddUsageDescription: texts.savedPhotos,
        NSPhotoLibraryUsageDescription: texts.photos,
      },
    },
  ]),
);
