import type { GrowUpIndex } from '@/apis/records/selfCheck'
import { referrerCard } from '../world/referral/referrer'
import { release } from '../world/start/release'
import { checksOf } from '../world/selfCheck/checks'
import { bmiOf, directionsOf, symptomCounts } from './findings'
import { MAIN_FORM } from '../world/selfCheck/forms'
import { earnsMoney, standingOf } from '../world/account/standing'
import { family, type Said } from '../core/family'
import type { World } from '../core/world'

type Index = Said<GrowUpIndex>
const GUEST: Index = {
  version: undefined,
  weight: undefined,
  bmi: undefined,
  reason: undefined,
  isCheck: false,
  auth: false,
  share: false,
  isIntegral: false,
  isTeamRecommend: false,
  lastId: undefined,
  recommendUserInfo: undefined,
  numInfo: undefined,
}

function standing(world: World, userId: number): Partial<Index> {
  const { roles } = standingOf(world, userId)
  const card = referrerCard(world, userId)
  return {
    auth: roles.has('checkResults'),
    share: roles.has('checkSharing'),
    isIntegral: !earnsMoney(world, userId),
    isTeamRecommend: roles.has('teamRecommender'),
    recommendUserInfo: card && {
      headImg: card.headPortrait,
      name: card.nickName,
      tel: card.telephone,
      lockStatus: card.lockStatus,
      qrCodeUrl: card.qrCodeUrl,
    },
  }
}

function latestCheck(world: World, userId: number): Partial<Index> {
  const [latest, before] = checksOf(world, { userId }, MAIN_FORM)
  if (!latest) return { isCheck: false }
  return {
    isCheck: true,
    lastId: latest.id,
    weight: latest.weight,
    bmi: bmiOf(latest),
    numInfo: symptomCounts(latest, before),
    reason: directionsOf(latest)
      .filter(({ chosen }) => chosen)
      .map(({ name, parentId, chosen }) => ({ name, colorCode: parentId, score: chosen / latest.itemIds.length })),
  }
}

export default family({
  growUpIndex: ({ world, member }) => ({
    ...GUEST,
    version: release(world).iosVersion,
    ...(member && { ...standing(world, member.userId), ...latestCheck(world, member.userId) }),
  }),
})
