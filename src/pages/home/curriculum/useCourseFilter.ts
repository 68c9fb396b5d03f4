import { computed, ref, shallowReactive } from 'vue'
import type { FilterOption } from '@/apis/records/catalogue'
import type { ItemId } from '@/store/player'

type FilterKind = 'column' | 'category'
const FILTER_KINDS = ['column', 'category'] as const
const GROUP_TITLES = { column: '按课程筛选', category: '按类别筛选' }

/**
 * The filter of the page with the platform's courses. The user selects either a column, or a category that covers the
 * courses of all columns.
 */
export function useCourseFilter(initialColumnId: ItemId) {
  const options = shallowReactive<Record<FilterKind, FilterOption[]>>({ column: [], category: [] })
  /** One of the two ids is always empty. */
  const selectedIds = shallowReactive<Record<FilterKind, ItemId>>({ column: initialColumnId, category: '' })
  const isSelected = (kind: FilterKind, { code }: FilterOption) => String(code) === String(selectedIds[kind])
  const isPanelOpen = ref(false)

  return {
    selectedIds,
    isSelected,
    isPanelOpen,
    groups: computed(() => {
      const groups = FILTER_KINDS.map((kind) => ({ kind, title: GROUP_TITLES[kind], options: options[kind] }))
      return groups.filter((group) => group.options.length > 0)
    }),
    /** The name of the selected option. Empty until the options are loaded. */
    selectedLabel: computed(() => {
      const selectedOptions = FILTER_KINDS.flatMap((kind) => options[kind].filter((option) => isSelected(kind, option)))
      return selectedOptions[0]?.value ?? ''
    }),
    /** Options that are missing in a response stay as they were. */
    setOptions(newOptions: Partial<Record<FilterKind, FilterOption[]>>) {
      for (const kind of FILTER_KINDS) options[kind] = newOptions[kind] ?? options[kind]
    },
    select(kind: FilterKind, { code }: FilterOption) {
      selectedIds.column = kind === 'column' ? code : ''
      selectedIds.category = kind === 'category' ? code : ''
      isPanelOpen.value = false
    },
  }
}
