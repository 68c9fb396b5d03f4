import { CHECK_CATEGORY, type CheckOverview } from '../../src/apis/records/selfCheck'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { requireRole, hasRole } from '../database/account/roles'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { publishPost, getVisiblePosts } from '../database/circle/posts'
import { countChecks, getCheck, getCheckPair, getPreviousCheck, type Check } from '../database/selfCheck/checks'
import { forms, getForm, MAIN_FORM_ID, STUDENTS_ONLY_MESSAGE } from '../database/selfCheck/forms'
import { getItems } from '../database/selfCheck/items'
import { calculateBmi, getAnswers, getNames, toCategoryCount } from './answers'
import { getReasons } from './directions'
import { getExamPlan } from './examPlan'

/**
 * The results of health self-checks, comparisons of two checks, and what users write about them. Users share results as
 * links, so everybody who knows the id of a check can load its result.
 */

/** Better explanations of symptoms, which users have suggested. */
export const getSuggestions = defineTable((): Array<{ userId: number; itemId: number; content: string }> => [])

export default defineEndpoints({
  getSelfCheckInfo: (call) => {
    const check = getCheck(call.db, call.fields.id)
    return {
      ...getOverview(call, check, getPreviousCheck(call.db, check)),
      ...getMeasurements(check),
      ...getExamPlan(check),
      reason: getReasons(call.db, check),
    }
  },

  getSelfCheckInfoContrast: (call) => {
    const [later, earlier] = getCheckPair(call.db, call.fields.ids)
    const summarizeCheck = (check: Check) => ({
      ...getMeasurements(check),
      checkDate: inMilliseconds(check.submittedAt),
      reason: getReasons(call.db, check),
    })
    return {
      ...getOverview(call, later, earlier),
      firstCheckInfoContrastPojo: summarizeCheck(later),
      secondCheckInfoContrastPojo: summarizeCheck(earlier),
    }
  },

  getSelfCheckInfoImg: ({ db, fields }) => {
    const check = getCheck(db, fields.id)
    const { symptoms, goodHabits, badHabits, diseases } = getAnswers(check)
    return {
      ...getMeasurements(check),
      ...getExamPlan(check),
      name: check.name,
      sex: check.sex,
      remark: check.remark,
      itemList: getNames(symptoms),
      goodHabitList: getNames(goodHabits),
      badHabitList: getNames(badHabits),
      diseaseList: getNames(diseases),
    }
  },

  selfCheckRecord: ({ db, fields }) =>
    getVisiblePosts(db)
      .filter(({ selfCheck: check }) => check?.id === Number(fields.id))
      .sort((a, b) => b.writtenAt - a.writtenAt)
      .map(({ postId, selfCheck: check, content, writtenAt }) => ({
        id: postId,
        type: check?.category,
        content,
        createTime: inMilliseconds(writtenAt),
      })),

  selfCheckLearningCircle: (call) => {
    const { db, fields } = call
    const { userId } = requireWriter(call)
    const check = getCheck(db, fields.id)
    const content = fields.content?.trim() || rejectRequest('内容不能为空')
    if (!isOwnCheck(call, check)) rejectRequest('只能分享自己的自检')
    const category =
      Object.values(CHECK_CATEGORY).find((id) => id === Number(fields.type)) ?? rejectRequest('分享类型有误')
    const forbiddenWords = findForbiddenWords(content)
    if (forbiddenWords.length) return { state: false, sensitiveWord: forbiddenWords }

    const { id, name, coverUrl } = getForm(check.formId)
    publishPost(db, {
      userId,
      forumId: FORUM.SELF_CHECK,
      content,
      images: (fields.imgList ?? '').split(',').filter(Boolean),
      topic: { id, name, picture: coverUrl, learnerCount: countChecks(db, id) },
      selfCheck: { id: check.id, category },
    })
    return { state: true, sensitiveWord: undefined }
  },

  submitPerfect: (call) => {
    const { db, fields } = call
    const { userId } = requireRole(call, 'checkResults', STUDENTS_ONLY_MESSAGE)
    const itemId = Number(fields.checkselfItemId)
    const allSymptoms = forms.flatMap(({ symptoms }) => getItems(symptoms))
    if (!allSymptoms.some(({ id }) => id === itemId)) rejectRequest('自检项目不存在')
    getSuggestions(db).push({ userId, itemId, content: fields.content?.trim() || rejectRequest('内容不能为空') })
  },
})

/** Whether the check is about the current user, and not about a friend. */
const isOwnCheck = ({ user }: Call, { userId, friendId }: Check) => userId === user?.userId && !friendId

const getMeasurements = (check: Check) => ({
  age: check.age,
  height: check.height,
  weight: check.weight,
  bmi: calculateBmi(check),
})

function getOverview(call: Call, check: Check, earlierCheck: Check | undefined): Complete<CheckOverview> {
  const answers = getAnswers(check)
  const earlierAnswers = getAnswers(earlierCheck)
  return {
    name: check.name,
    image: check.friendId ? undefined : getPerson(call.db, check.userId).headImgUrl,
    sex: check.sex,
    isSelf: isOwnCheck(call, check),
    auth: hasRole(call.db, call.user?.userId, 'checkResults'),
    remark: check.remark,
    conditioningState: 1, // The page shows in which directions the person should improve.
    recommendedToolsState: Number(check.formId === MAIN_FORM_ID),
    itemCount: toCategoryCount(answers.symptoms, earlierAnswers.symptoms),
    badHabitCount: toCategoryCount(answers.badHabits, earlierAnswers.badHabits),
    goodHabitCount: toCategoryCount(answers.goodHabits, earlierAnswers.goodHabits),
    diseaseCount: toCategoryCount(answers.diseases, earlierAnswers.diseases),
  }
}
