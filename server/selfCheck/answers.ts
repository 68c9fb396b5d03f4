import type { CheckCategoryCount, SymptomCounts } from '../../src/apis/records/selfCheck'
import type { Complete } from '../core/endpoints'
import type { Check } from '../database/selfCheck/checks'
import { getForm } from '../database/selfCheck/forms'
import { getItems, type Item, type Symptom } from '../database/selfCheck/items'

/** What a person has answered in a health self-check, and how that differs from an earlier check. */

interface Answers {
  symptoms: Symptom[]
  goodHabits: Item[]
  badHabits: Item[]
  diseases: Item[]
}

const NO_ANSWERS: Answers = { symptoms: [], goodHabits: [], badHabits: [], diseases: [] }

/** Returns the items that the person has selected. If there is no earlier check, `check` is `undefined`. */
export function getAnswers(check: Check | undefined): Answers {
  if (!check) return NO_ANSWERS
  const form = getForm(check.formId)
  const select = <T extends Item>(items: T[], selectedIds: number[]) =>
    items.filter(({ id }) => selectedIds.includes(id))
  return {
    symptoms: select(getItems(form.symptoms), check.symptomIds),
    goodHabits: select(getItems(form.goodHabits), check.habitIds),
    badHabits: select(getItems(form.badHabits), check.habitIds),
    diseases: select(getItems(form.diseases), check.diseaseIds),
  }
}

export const getNames = (items: Item[]) => items.map(({ name }) => name)

/** The body mass index, rounded to one decimal. */
export const calculateBmi = ({ weight, height }: Check) => Math.round((weight / (height / 100) ** 2) * 10) / 10

/** Groups the items of two checks by what has changed. */
export const compareItems = <T extends Item>(items: T[], earlierItems: T[]) => ({
  added: items.filter((item) => !earlierItems.includes(item)),
  remaining: items.filter((item) => earlierItems.includes(item)),
  gone: earlierItems.filter((item) => !items.includes(item)),
})

export function countSymptomChanges(check: Check, earlierCheck: Check | undefined): Complete<SymptomCounts> {
  const { symptoms } = getAnswers(check)
  const { symptoms: earlierSymptoms } = getAnswers(earlierCheck)
  const { added, remaining, gone } = compareItems(symptoms, earlierSymptoms)
  return {
    th: symptoms.length,
    bf: earlierSymptoms.length,
    add: added.length,
    still: remaining.length,
    del: gone.length,
  }
}

export function toCategoryCount(
  items: Array<Item | Symptom>,
  earlierItems: Array<Item | Symptom>,
): Complete<CheckCategoryCount> {
  const { added, remaining, gone } = compareItems(items, earlierItems)
  return {
    thisCount: items.length,
    beforeCount: earlierItems.length,
    addCount: added.length,
    willCount: remaining.length,
    finishCount: gone.length,
    addList: added.map(toCategoryItem),
    willList: remaining.map(toCategoryItem),
    finishList: gone.map(toCategoryItem),
  }
}

/** Only symptoms have explanations. */
function toCategoryItem(item: Item | Symptom) {
  const explanations = 'explanations' in item ? item.explanations : []
  return { id: item.id, itemName: item.name, describes: explanations.map((text) => text.split('，')) }
}
