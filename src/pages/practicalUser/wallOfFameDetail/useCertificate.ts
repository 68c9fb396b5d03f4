import { isRejection } from '@/apis/http'
import { createDiploma, getCertificate, getPracticeExamDetail } from '@/apis/practice'
import { useRequest } from '@/composables'
import type { Query } from '@/navigation'

/** The `chooseId` in the query for the certificate of an exam. */
const EXAM_CERTIFICATE = '3'

/** The values of `isReceive` in the query for a certificate that the user hasn't claimed yet. */
const UNCLAIMED = ['false', '0', '']

/**
 * Loads the certificate whose id is in the page's query, and claims it first if necessary. The server calls a
 * certificate a diploma.
 */
export function useCertificate({ diplomaId, isReceive = '', chooseId }: Query) {
  let isClaimed = !UNCLAIMED.includes(isReceive)

  async function claimCertificate() {
    try {
      await createDiploma({ diplomaId }, { ignoreToast: true })
    } catch (error) {
      // The server also rejects this if the certificate was claimed before. Then it can be loaded.
      if (!isRejection(error)) throw error
    }
    isClaimed = true
  }

  async function loadCertificate() {
    if (chooseId === EXAM_CERTIFICATE) return getPracticeExamDetail()
    if (!isClaimed) await claimCertificate()
    return getCertificate({ diplomaId })
  }

  return useRequest(async () => {
    const certificate = await loadCertificate()
    // Without its picture, the page has nothing to show.
    return certificate?.diplomaImage ? { ...certificate, diplomaImage: certificate.diplomaImage } : null
  })
}
