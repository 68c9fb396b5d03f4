import type { CircleUserProfile, SharedContent } from '@/apis/records/circle'
import { sumOf } from '../core/rows'
import { DAY } from '../core/time'
import { shares } from '../world/share/shares'
import { conduct, isModerator, moderator } from '../world/circle/conduct'
import { followedBy, followersOf, followOf, setFollow } from './follows'
import { FORUM } from '../world/circle/forums'
import { honoursToShow, studyMedalsOf } from '../world/circle/honours'
import { learningOf } from '../world/reports/learning'
import { people, personOf, userRow } from '../world/circle/people'
import type { Post } from '../world/circle/post'
import { everyPost, likesOf } from '../world/circle/posts'
import { tips } from '../world/circle/tips'
import { creditsOf, moreCredits } from '../world/account/credits'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { studentNumber } from '../core/members'
import type { World } from '../core/world'
import { pieceOf, type Kind } from '../world/lessons/content'
import { fansOf } from '../world/referral/fans'

/** Members as the circle shows them: their page, whom they follow, and the search for them. */

const SHARED_KINDS: Record<string, Kind> = { 1: 'course', 2: 'article', 3: 'audio', 4: 'video' }
const likesIn = (posts: Post[]) => sumOf(posts, likesOf)

/** Shares of a lesson, and of the homework written for it. */
function mostShared(world: World, userId: number, homework: Post[]): Said<SharedContent>[] {
  const counts = new Map<string, number>()
  const add = (what: string, times: number) => counts.set(what, (counts.get(what) ?? 0) + times)
  for (const what of shares(world).made.get(userId) ?? []) add(what, 1)
  for (const { about, shares: times } of homework) if (about && times) add(`${about.type} ${about.id}`, times)
  return [...counts]
    .sort(([, a], [, b]) => b - a)
    .flatMap(([what, shareNum]) => {
      const [type, id] = what.split(' ')
      const piece = pieceOf(SHARED_KINDS[type], id)
      if (!piece) return []
      const { title: resourceName, cover: resourceImg } = piece
      return { resourceType: Number(type), resourceId: piece.id, resourceName, resourceImg, shareNum }
    })
    .slice(0, 3)
}

moreCredits.add((world, userId) =>
  everyPost(world)
    .filter((post) => post.userId === userId && post.forumId === FORUM.HOMEWORK)
    .map(({ written }) => ({ source: 'homework', amount: 2, title: '提交作业', time: written })),
)

function profile(call: Call): Said<CircleUserProfile> {
  const { world, member, fields } = call
  const { userId, nickName, headImgUrl, created } = personOf(world, fields.searchUserId)
  const all = everyPost(world)
  const own = all.filter((post) => post.userId === userId)
  const homework = own.filter(({ forumId }) => forumId === FORUM.HOMEWORK)
  const posts = own.filter(({ forumId }) => forumId !== FORUM.HOMEWORK)
  const { minutes, lessons, days } = learningOf(world, userId)
  const everybody = people(world)
  const behind = everybody.filter((one) => learningOf(world, one.userId).minutes < minutes)
  const { certificates, souvenirs } = honoursToShow(world, userId)
  const medals = [...studyMedalsOf(world, userId).filter(({ level }) => level), ...souvenirs]
  return {
    nickname: nickName,
    headImgUrl,
    userNo: studentNumber(userId),
    postPraiseNum: likesIn(posts),
    homeworkPraiseNum: likesIn(homework),
    submit: userId === member?.userId ? -1 : Number(Boolean(followOf(world, member?.userId, userId))),
    isAdmin: isModerator(call),
    isMute: conduct(world).muted.has(userId),
    registerCount: Math.max(1, Math.ceil((world.now() - created) / DAY)),
    exceedingUserProportion: (behind.length / everybody.length).toFixed(4),
    numberOfHelpers: fansOf(world, userId).length,
    credit: creditsOf(world, userId),
    homeworkNum: homework.length,
    postNum: posts.length,
    myAttentionNum: followedBy(world, userId).length,
    attentionMyNum: followersOf(world, userId).length,
    rewardMyNum: tips(world).filter(({ toUserId }) => toUserId === userId).length,
    myRewardNum: tips(world).filter((tip) => tip.userId === userId).length,
    allTime: `${Math.floor(minutes / 60)}小时${minutes % 60}分`,
    lessCount: lessons,
    contuinDays: days,
    honorNum: certificates.length,
    honorList: certificates.map(({ picture }) => picture),
    medalImgNum: medals.length,
    medalImgList: medals.map(({ picture }) => picture),
    learningMemberShareVoList: mostShared(world, userId, homework),
  }
}

/** 0 strangers, 1 followed by the viewer, 2 each other, 3 follows the viewer; the viewer's own row has none. */
function relationTo({ world, me }: Call, userId: number): number {
  const mine = me().userId
  if (userId === mine) return -1
  const back = followOf(world, userId, mine)
  if (followOf(world, mine, userId)) return back ? 2 : 1
  return back ? 3 : 0
}

const whose = ({ fields, me }: Call) => Number(fields.searchUserId) || me().userId
/** Each answer says under its own name how the viewer stands to them. */
const followRow = ({ world }: Call, id: number, userId: number) => ({
  id,
  ...userRow(personOf(world, userId)),
  focusState: undefined,
  followState: undefined,
  type: undefined,
})

export default family({
  learningCircleUserInfo: profile,

  focusAndCancelUser: (call) => {
    const { world, me, fields } = call
    const { userId } = personOf(world, fields.attentionUserId)
    if (userId === me().userId) refuse(1, '不能关注自己')
    const { id } = setFollow(world, me().userId, userId, fields.type === '1')
    return { ...followRow(call, id, userId), type: relationTo(call, userId) }
  },
  // Ids fall along the list, so the cursor holds even after its own follow has ended.
  focusList: (call) => {
    const { lastId, pageSize } = call.fields
    const rest = followedBy(call.world, whose(call)).filter(({ id }) => !lastId || id < Number(lastId))
    return {
      focusList: pageOf(rest, 1, pageSize).map(({ id, followedId }) => ({
        ...followRow(call, id, followedId),
        focusState: relationTo(call, followedId),
      })),
    }
  },
  followList: (call) => ({
    followList: pageOf(followersOf(call.world, whose(call)), call.fields.pageNumber, call.fields.pageSize).map(
      ({ id, userId }) => ({ ...followRow(call, id, userId), followState: relationTo(call, userId) }),
    ),
  }),

  saveBlacklist: (call) => {
    const mine = moderator(call).userId
    const { userId } = personOf(call.world, call.fields.blacklistUserId)
    if (userId === mine) refuse(1, '不能禁言自己')
    conduct(call.world).muted.add(userId)
  },

  getTelephoneMember: ({ world, fields: { nickname = '', currentPage, pageSize } }) => {
    const found = people(world).filter(({ nickName }) => nickName.toLowerCase().includes(nickname.trim().toLowerCase()))
    return pageOf(found, currentPage, pageSize).map((person) => ({
      ...userRow(person),
      nickname: undefined,
      nickName: person.nickName,
    }))
  },
})
