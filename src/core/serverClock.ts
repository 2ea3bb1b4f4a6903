/**
 * The phone's clock may be wrong, even by hours if the user has corrected the time instead of the time zone. So this
 * file compares it with the server's clock.
 */

/** How far the phone's clock is ahead of the server's, in milliseconds. Negative if it is behind. */
let lead = 0

/** Servers write the time in whole seconds, and their own clocks differ a little. In milliseconds. */
const tolerance = 2000

/**
 * Reads the server's clock from the headers of a response. If both clocks agree, the server has answered between
 * `sentAt` and now. The phone may have slept in between, so only a time outside of that proves a difference.
 */
export function noteServerTime(headers: Headers, sentAt: number): void {
  const time = Date.parse(headers.get('date') ?? '')
  if (Number.isNaN(time)) return
  const now = Date.now()
  if (time < sentAt - tolerance) lead = sentAt - time
  else if (time > now + tolerance) lead = now - time
  else lead = 0
}

/** The time on the server's clock. Compare it with times from the server, such as the end of an offer. */
export const serverNow = (): number => Date.now() - lead

/**
 * Returns what the phone's clock shows at this time of the server's clock. Returns 0, which means "never", for 0. If the
 * phone's clock is behind, returns `time` itself: the session must not end early once the clock has been corrected.
 */
export const toPhoneTime = (time: number): number => time && time + Math.max(lead, 0)
