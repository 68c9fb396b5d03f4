import type { Certificate } from '@/apis/records/circle'
import { push } from '@/navigation'

export const openCertificate = ({ id, receiveStatus }: Certificate) =>
  push('pages/practicalUser/wallOfFameDetail/WallOfFameDetail', { isReceive: receiveStatus ?? false, diplomaId: id })
