import { feed, type World } from '../core/world'

/** The self-check forms that there are, the main one first. */
export const SELF_CHECK_FORMS = [
  { id: 1, name: '健康自检表' },
  { id: 2, name: '女性自检' },
  { id: 3, name: '儿童自检' },
]

/** The checks that a member has handed in. */
export const checksMade = feed<{ formId: number }>()

export function selfCheckCounts(world: World, userId: number) {
  const made = checksMade.of(world, userId)
  return SELF_CHECK_FORMS.map(({ id, name }) => ({
    id,
    name,
    count: made.filter(({ formId }) => formId === id).length,
  }))
}
