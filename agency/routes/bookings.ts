import { Refusal } from '../contract.ts'
import { type Desk, ok } from '../desk.ts'

export function bookings(desk: Desk) {
  desk.on('GET', '/api/v3/core/bookings/:id', {}, ({ data, params }) => {
    const booking = data.bookings.find(each => each.id === Number(params.id))
    if (!booking) throw new Refusal(404, 'Booking not found')
    return ok({ booking })
  })
}
