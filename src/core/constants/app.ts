/** The editions with their own English and Swedish texts, text logo and tabs. */
export const configs = ['QMAPP', 'OLVENAPP', 'PELMARAPP'] as const;

/** The text-size classes. A class also names the theme's font sizes by its place in this order. */
export const FontClass = { xs: 1, s: 2, m: 3, l: 4, xl: 5 } as const;

export const LocationPermissionType = { always: 'always', whenInUse: 'whenInUse' } as const;

export const CalendarEventType = {
  booking: 'EventTypeBooking',
  historic: 'EventTypeHistoric',
  unavilableTime: 'EventTypeUnavailableTime',
  avilableTime: 'EventTypeAvailableTime',
} as const;

export const CertificateRequestType = {
  gdprExportRequest: 'gdpr_export_request',
  certForGovernment: 'certificate_for_goverment_request',
  govtPdf: 'government-pdf',
  certForInsurance: 'certificate_for_insurance_request',
  privatePdf: 'private-pdf',
  workingWithVT: 'working_with_vt_request',
} as const;
