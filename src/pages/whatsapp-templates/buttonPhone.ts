/** The country codes that the number of a template's call button can have. */
export const whatsappPhoneRegions = ['+86', '+852', '+853'] as const
export type PhoneRegion = (typeof whatsappPhoneRegions)[number]

const phoneRegionPatterns: Readonly<Record<PhoneRegion, RegExp>> = {
  '+86': /^(?:1[3-9]\d{9}|(?:10|2[0-57-9])[2-9]\d{7}|[3-9]\d{2}[2-9]\d{6,7})$/,
  '+852': /^[2-9]\d{7}$/,
  '+853': /^(?:28|[68]\d)\d{6}$/,
}

const isRegion = (text: string): text is PhoneRegion => Object.hasOwn(phoneRegionPatterns, text)

const normalizePhoneText = (text: string): string =>
  text
    .normalize('NFKC')
    .replace(/[\s().-]/g, '')
    .replace(/^00/, '+')

/** For example, "+852" and "9123 4567" give "+85291234567". Empty if the number isn't valid in the region. */
export function toButtonPhoneNumber(region: string, number: string): string {
  if (!isRegion(region)) return ''
  const pattern = phoneRegionPatterns[region]
  const digits = region.slice(1)
  let rest = normalizePhoneText(number)
  if (rest.startsWith('+')) {
    if (!rest.startsWith(region)) return ''
    rest = rest.slice(region.length)
  } else if (!pattern.test(rest) && rest.startsWith(digits)) {
    rest = rest.slice(digits.length)
  }
  // Inside mainland China, users write area codes with a 0 in front, which isn't part of the international number.
  if (region === '+86') rest = rest.replace(/^0(?=10|[2-9])/, '')
  return pattern.test(rest) ? region + rest : ''
}

/** Splits a stored number into country code and number. Without a known country code, "+852" is assumed. */
export function splitButtonPhone(stored: string): { phoneCountryCode: PhoneRegion; phoneNumber: string } {
  const number = normalizePhoneText(stored)
  const region = whatsappPhoneRegions.find(
    (one) =>
      number.startsWith(one) ||
      (number.startsWith(one.slice(1)) && number.length > 8 && toButtonPhoneNumber(one, number)),
  )
  if (!region) return { phoneCountryCode: '+852', phoneNumber: stored }
  const whole = toButtonPhoneNumber(region, number)
  return { phoneCountryCode: region, phoneNumber: whole ? whole.slice(region.length) : stored }
}
