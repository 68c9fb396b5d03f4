/** The endpoint for users' suggestions for better explanations of symptoms. */

import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { forms } from '../database/selfCheck/forms'
import { getItemsOfGroups } from '../database/selfCheck/items'
import { requireStudent } from './students'

interface Suggestion {
  userId: number
  /** The id of the symptom. */
  itemId: number
  content: string
}

export const getSuggestions = defineTable((): Suggestion[] => [])

export default defineEndpoints({
  /** Suggests an explanation of a symptom. */
  submitPerfect: (call) => {
    const { db, fields } = call
    const { userId } = requireStudent(call)
    const itemId = Number(fields.checkselfItemId)
    const allSymptoms = forms.flatMap(({ symptoms }) => getItemsOfGroups(symptoms))
    if (!allSymptoms.some(({ id }) => id === itemId)) return throwRejection('自检项目不存在')
    const content = fields.content?.trim()
    if (!content) return throwRejection('内容不能为空')
    getSuggestions(db).push({ userId, itemId, content })
  },
})
