import type { CheckOverview } from '@/apis/records/selfCheck'
import { checkBefore, checkOf, pairOf, timesFilled, type Check } from '../world/selfCheck/checks'
import { answersOf, bmiOf, categoryCount, examsOf, namesOf, reasonsOf } from './findings'
import { FOR_STUDENTS, formOf, forms, MAIN_FORM } from '../world/selfCheck/forms'
import { itemsOf } from '../world/selfCheck/items'
import { callerAs, holds } from '../world/account/standing'
import { refusedWordsIn, writer } from '../world/circle/conduct'
import { FORUM } from '../world/circle/forums'
import { personOf } from '../world/circle/people'
import { publishPost, shownPosts } from '../world/circle/posts'
import { family, refuse, type Call, type Said } from '../core/family'
import { slice } from '../core/world'
import { inMs } from '../core/time'

/** Results travel as links, so they open by their id for whoever asks. */

/** What members would add to a symptom's description. */
export const suggestions = slice((): Array<{ userId: number; itemId: number; content: string }> => [])

const isOwn = ({ member }: Call, { userId, friendId }: Check) => userId === member?.userId && !friendId
const bodyOf = (check: Check) => ({ age: check.age, height: check.height, weight: check.weight, bmi: bmiOf(check) })

function overview(call: Call, check: Check, earlier?: Check): Said<CheckOverview> {
  const [now, before] = [answersOf(check), answersOf(earlier)]
  return {
    name: check.name,
    image: check.friendId ? undefined : personOf(call.world, check.userId).headImgUrl,
    sex: check.sex,
    isSelf: isOwn(call, check),
    auth: holds(call.world, call.member?.userId, 'checkResults'),
    remark: check.remark,
    conditioningState: 1,
    recommendedToolsState: Number(check.formId === MAIN_FORM),
    itemCount: categoryCount(now.symptoms, before.symptoms),
    badHabitCount: categoryCount(now.bad, before.bad),
    goodHabitCount: categoryCount(now.good, before.good),
    diseaseCount: categoryCount(now.diseases, before.diseases),
  }
}

export default family({
  getSelfCheckInfo: (call) => {
    const check = checkOf(call.world, call.fields.id)
    return {
      ...overview(call, check, checkBefore(call.world, check)),
      ...bodyOf(check),
      ...examsOf(check),
      reason: reasonsOf(call.world, check),
    }
  },

  getSelfCheckInfoContrast: (call) => {
    const [later, earlier] = pairOf(call.world, call.fields.ids)
    const summary = (check: Check) => ({
      ...bodyOf(check),
      checkDate: inMs(check.time),
      reason: reasonsOf(call.world, check),
    })
    return {
      ...overview(call, later, earlier),
      firstCheckInfoContrastPojo: summary(later),
      secondCheckInfoContrastPojo: summary(earlier),
    }
  },

  getSelfCheckInfoImg: ({ world, fields }) => {
    const check = checkOf(world, fields.id)
    const { symptoms, good, bad, diseases } = answersOf(check)
    return {
      ...bodyOf(check),
      ...examsOf(check),
      name: check.name,
      sex: check.sex,
      remark: check.remark,
      itemList: namesOf(symptoms),
      goodHabitList: namesOf(good),
      badHabitList: namesOf(bad),
      diseaseList: namesOf(diseases),
    }
  },

  selfCheckRecord: ({ world, fields }) =>
    shownPosts(world)
      .filter(({ check }) => check?.id === Number(fields.id))
      .sort((a, b) => b.written - a.written)
      .map(({ postId, check, content, written }) => ({
        id: postId,
        type: check?.category,
        content,
        createTime: inMs(written),
      })),

  selfCheckLearningCircle: (call) => {
    const { world, fields } = call
    const { userId } = writer(call)
    const check = checkOf(world, fields.id)
    const content = fields.content?.trim() || refuse(1, '内容不能为空')
    if (!isOwn(call, check)) refuse(1, '只能分享自己的自检')
    if (!/^[1-4]$/.test(fields.type)) refuse(1, '分享类型有误')
    const sensitiveWord = refusedWordsIn(content)
    if (sensitiveWord.length) return { state: false, sensitiveWord }

    const { id, name, topic } = formOf(check.formId)
    publishPost(world, {
      userId,
      forumId: FORUM.SELF_CHECK,
      content,
      images: (fields.imgList ?? '').split(',').filter(Boolean),
      about: { type: 0, id, name, picture: `/static/cover/${topic}-${id}.png`, learners: timesFilled(world, id) },
      check: { id: check.id, category: Number(fields.type) },
    })
    return { state: true, sensitiveWord: undefined }
  },

  submitPerfect: (call) => {
    const { world, fields } = call
    const { userId } = callerAs(call, 'checkResults', FOR_STUDENTS)
    const itemId = Number(fields.checkselfItemId)
    if (!forms.some(({ symptoms }) => itemsOf(symptoms).some(({ id }) => id === itemId))) refuse(1, '自检项目不存在')
    suggestions(world).push({ userId, itemId, content: fields.content?.trim() || refuse(1, '内容不能为空') })
  },
})
