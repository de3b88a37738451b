/**
 * Lists Swedish, Danish and Norwegian addresses as tuples, with latitude before longitude. Post
 * codes are strings because some contain a space, as in `414 59`, and others begin with a zero, as
 * in `0159`, which a number would lose. The clinic, the court and the school in the seed bookings
 * repeat entries from this list, with the coordinates joined into one string: 57.6936 and 11.9189
 * become `57.6936,11.9189`. If such an entry changes, change the booking's copy as well.
 */
type Place = [
  street: string,
  postCode: string,
  city: string,
  country: string,
  lat: number,
  lng: number,
];

/** Real addresses, so that the address search works offline. */
// oxfmt-ignore
export const places: Place[] = [
  ['Karl Johansgatan 27', '414 59', 'Göteborg', 'SE', 57.6936, 11.9189],
  ['Linnégatan 42', '413 04', 'Göteborg', 'SE', 57.6954, 11.9522],
  ['Ullevigatan 15', '411 40', 'Göteborg', 'SE', 57.7039, 11.9842],
  ['Kungsportsavenyen 10', '411 36', 'Göteborg', 'SE', 57.7016, 11.9738],
  ['Drottninggatan 71', '111 36', 'Stockholm', 'SE', 59.3356, 18.0592],
  ['Skånegatan 55', '116 37', 'Stockholm', 'SE', 59.3128, 18.0807],
  ['Sveavägen 44', '111 34', 'Stockholm', 'SE', 59.3375, 18.0621],
  ['Hantverkargatan 1', '111 52', 'Stockholm', 'SE', 59.3275, 18.0543],
  ['Stora Nygatan 31', '211 37', 'Malmö', 'SE', 55.6037, 13.0012],
  ['Vaksalagatan 15', '753 31', 'Uppsala', 'SE', 59.8606, 17.6427],
  ['Storgatan 20', '582 23', 'Linköping', 'SE', 58.4109, 15.6188],
  ['Rådhusesplanaden 6', '903 28', 'Umeå', 'SE', 63.8272, 20.2639],
  ['Vesterbrogade 3', '1630', 'København', 'DK', 55.6743, 12.5681],
  ['Nørrebrogade 44', '2200', 'København', 'DK', 55.6884, 12.5578],
  ['Frederiks Allé 20', '8000', 'Aarhus', 'DK', 56.1527, 10.2005],
  ['Vestergade 20', '5000', 'Odense', 'DK', 55.3959, 10.3852],
  ['Boulevarden 13', '9000', 'Aalborg', 'DK', 57.0464, 9.9193],
  ['Karl Johans gate 22', '0159', 'Oslo', 'NO', 59.9131, 10.7405],
  ['Storgata 36', '0182', 'Oslo', 'NO', 59.9155, 10.7548],
  ['Torgallmenningen 8', '5014', 'Bergen', 'NO', 60.3925, 5.3241],
  ['Munkegata 1', '7013', 'Trondheim', 'NO', 63.4275, 10.3951],
  ['Klubbgata 5', '4013', 'Stavanger', 'NO', 58.9716, 5.7357],
];
