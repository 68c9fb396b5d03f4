import type { Certificate } from '@/apis/records/awards'
import { push } from '@/navigation'

/** Opens the page of a certificate. If the user hasn't claimed the certificate yet, that page claims it. */
export const openCertificate = ({ id, receiveStatus }: Certificate) =>
  push('pages/practicalUser/wallOfFameDetail/WallOfFameDetail', { isReceive: receiveStatus ?? false, diplomaId: id })
