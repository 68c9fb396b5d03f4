import { isRefusal } from '@/apis/http'
import { createDiploma, getHonorDetail, getPracticeExamDetail } from '@/apis/practice'
import { useRecord } from '@/habits'
import type { Query } from '@/navigation'

const EXAM_CERTIFICATE = '3'
/** `isReceive` is the list's flag, written as text. */
const UNCLAIMED = ['false', '0', '']

/** The certificate that the query names, claimed first if it hasn't been. */
export function useDiploma({ diplomaId, isReceive = '', chooseId }: Query) {
  let claimed = !UNCLAIMED.includes(isReceive)

  /** One that was claimed before is refused; the certificate itself tells whether it is there. */
  const claim = () =>
    createDiploma({ diplomaId }, { ignoreToast: true }).catch((error) => {
      if (!isRefusal(error)) throw error
    })

  async function ask() {
    if (chooseId === EXAM_CERTIFICATE) return getPracticeExamDetail()
    if (!claimed) await claim()
    claimed = true
    return getHonorDetail({ diplomaId })
  }

  return useRecord(async () => {
    const found = await ask()
    return found?.diplomaImage ? { ...found, diplomaImage: found.diplomaImage } : null
  })
}
