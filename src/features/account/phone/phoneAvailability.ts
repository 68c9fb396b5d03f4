import { checkUserPhoneNotExists } from '@/apis/account'
import { isRejection, type RequestError } from '@/apis/http'
import { loadBoundPhone } from './loadBoundPhone'
import type { Phone } from './usePhoneForm'

type PhoneAvailability =
  | { status: 'available' }
  /** The number already belongs to the user's own account. */
  | { status: 'own' }
  | { status: 'taken'; rejection: RequestError }

/** Asks the server whether an account with this phone number exists. */
export async function checkPhoneAvailability(phone: Phone): Promise<PhoneAvailability> {
  const { telephone, countryCode } = phone
  try {
    await checkUserPhoneNotExists({ telephone, countryCode }, { ignoreToast: true })
    return { status: 'available' }
  } catch (error) {
    if (!isRejection(error)) throw error
    // The server doesn't say whose account it is.
    const isOwn = await isOwnPhone(phone)
    return isOwn ? { status: 'own' } : { status: 'taken', rejection: error }
  }
}

/** Whether the user's account already has this phone number. */
export const isOwnPhone = async ({ telephone }: Phone) => (await loadBoundPhone()) === telephone
