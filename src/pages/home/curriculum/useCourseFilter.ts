import { computed, ref, shallowReactive } from 'vue'
import type { Option } from '@/apis/records/catalogue'
import type { ItemId } from '@/store/player'

type FilterKind = 'column' | 'category'
const FILTER_KINDS = ['column', 'category'] as const

/** The filter of the course list. The user chooses either a column, or a category of all columns. */
export function useFilter(initialColumnId: ItemId) {
  const options = shallowReactive<Record<FilterKind, Option[]>>({ column: [], category: [] })
  const chosenIds = shallowReactive<Record<FilterKind, ItemId>>({ column: initialColumnId, category: '' })
  const isChosen = (kind: FilterKind, { code }: Option) => String(code) === String(chosenIds[kind])
  const isPanelOpen = ref(false)

  return {
    chosenIds,
    isChosen,
    isPanelOpen,
    groups: computed(() => {
      const groups = [
        { kind: 'column' as const, title: '按课程筛选', options: options.column },
        { kind: 'category' as const, title: '按类别筛选', options: options.category },
      ]
      return groups.filter((group) => group.options.length)
    }),
    /** The name of the chosen option. Empty until the options are loaded. */
    chosenLabel: computed(() => {
      const chosenOptions = FILTER_KINDS.flatMap((kind) => options[kind].filter((option) => isChosen(kind, option)))
      return chosenOptions[0]?.value ?? ''
    }),
    /** Options that are missing in a response stay as they were. */
    setOptions(newOptions: Partial<Record<FilterKind, Option[]>>) {
      for (const kind of FILTER_KINDS) options[kind] = newOptions[kind] ?? options[kind]
    },
    choose(kind: FilterKind, { code }: Option) {
      Object.assign(chosenIds, { column: '', category: '', [kind]: code })
      isPanelOpen.value = false
    },
  }
}
