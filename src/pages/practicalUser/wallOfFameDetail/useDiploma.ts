import { isRejection } from '@/apis/http'
import { createDiploma, getHonorDetail, getPracticeExamDetail } from '@/apis/practice'
import { useRequest } from '@/composables'
import type { Query } from '@/navigation'

/** The `chooseId` in the route for the certificate of an exam. */
const EXAM_CERTIFICATE = '3'
/** The values of `isReceive` in the route for a certificate that the user hasn't claimed yet. */
const UNCLAIMED = ['false', '0', '']

/** Loads the certificate that the route names. If the user hasn't claimed it yet, it is claimed first. */
export function useDiploma({ diplomaId, isReceive = '', chooseId }: Query) {
  let isClaimed = !UNCLAIMED.includes(isReceive)

  async function claimDiploma() {
    try {
      await createDiploma({ diplomaId }, { ignoreToast: true })
    } catch (error) {
      // The server also rejects this if the certificate was claimed before. Then it can be loaded.
      if (!isRejection(error)) throw error
    }
    isClaimed = true
  }

  async function loadDiploma() {
    if (chooseId === EXAM_CERTIFICATE) return getPracticeExamDetail()
    if (!isClaimed) await claimDiploma()
    return getHonorDetail({ diplomaId })
  }

  return useRequest(async () => {
    const diploma = await loadDiploma()
    return diploma?.diplomaImage ? { ...diploma, diplomaImage: diploma.diplomaImage } : null
  })
}
