import { openDialer } from '@/platform/phoneCall'

/** Opens the phone's dialer. Rejects if the number is empty or the phone has no dialer. */
export async function makeCall(phone: string): Promise<void> {
  if (!phone) throw new Error('电话号码不能为空')
  const dialableNumber = phone.replace(/[^\d+\-\s]/g, '')
  await openDialer(dialableNumber)
}
