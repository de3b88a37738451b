export type Booking = Record<string, any> & { id: number; status_id: number; customer_id: number }
export const seedBookings = (): Booking[] => []
