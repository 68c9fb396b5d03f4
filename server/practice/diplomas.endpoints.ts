import { certificateOf, claimCertificate, honoursOf, type Diploma } from '../world/circle/honours'
import { family, refuse } from '../core/family'
import { candidateOf, DIPLOMA_TITLE } from '../world/exams/candidates'

const detailOf = ({ title, activity, picture }: Diploma, blessing?: string) => ({
  title,
  activiteName: activity,
  diplomaImage: picture,
  blessing,
})

export default family({
  createDiploma: ({ world, me, fields }) => {
    const own = honoursOf(world, me().userId).certificates.find(({ id }) => id === Number(fields.diplomaId))
    claimCertificate(world, own ?? refuse(1, '只能领取自己的证书'))
  },

  getHonorDetail: ({ world, fields }) => {
    const diploma = certificateOf(world, Number(fields.diplomaId)) ?? refuse(1, '证书不存在')
    return diploma.claimed ? detailOf(diploma) : refuse(1, '证书尚未领取')
  },

  getPracticeExamDetail: ({ world, me }) => {
    const { userId, nickName } = me()
    if (!candidateOf(world, userId).certified) refuse(1, '您还没有领取证书')
    const diploma = honoursOf(world, userId).certificates.find(({ title }) => title === DIPLOMA_TITLE)!
    return detailOf(diploma, `恭喜${nickName}通过考试！愿你把学到的带回家，也带给身边更多的家庭。`)
  },
})
