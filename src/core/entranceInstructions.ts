/** For "Storgatan 5, 411 38 Göteborg", returns the street "storgatan 5" and the town "göteborg". */
const parseAddress = (address: string) => {
  const [street, ...places] = address
    .toLowerCase()
    .split(',')
    .map((part) => part.replace(/^[\d\s]{5,}/, '').trim());
  // Skip parts that contain a number, such as "floor 3": they aren't towns.
  const towns = places.filter((place) => place && !/\d/.test(place));
  return { street, towns };
};

/** Whether two addresses have the same street, and the same town if both contain one. */
const isSamePlace = (addressA: string, addressB: string) => {
  const [a, b] = [parseAddress(addressA), parseAddress(addressB)];
  if (a.street !== b.street) return false;
  if (!a.towns.length || !b.towns.length) return true;
  return b.towns.includes(a.towns[0]) || a.towns.includes(b.towns[0]);
};

/**
 * The customer's instructions for finding the entrance (`address_2`). Undefined if the booking is
 * at another address.
 */
export const entranceInstructions = (
  customer: { [field: string]: any } | null | undefined,
  bookingAddress: string | null | undefined,
): string | null | undefined => {
  const { address: customerAddress, address_2 } = customer ?? {};
  const isElsewhere =
    bookingAddress && customerAddress && !isSamePlace(bookingAddress, customerAddress);
  return isElsewhere ? undefined : address_2;
};
