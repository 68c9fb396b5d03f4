import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import { getAllClassCadreRole } from '@/apis/practice'
import { useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toList } from '@/utils/lists'

/** Students with this role aren't class officers. */
export const NO_ROLE_ID = 0

/**
 * Loads the roles that class officers can have, and holds the role that the user selects. `currentRoleName` is the role
 * of the class officer who is edited.
 */
export function useRoleSelection(activityId: number | string | undefined, currentRoleName?: string) {
  const request = useRequest(async () => {
    const response = requireData(await getAllClassCadreRole({ activityId }))
    return toList(response.allClassCadreBeanList)
  })
  onReturn(request.reload)

  const options = computed(() => {
    const roles = request.data.value ?? []
    return roles.map(({ id, classCadreName }) => ({ value: id, label: classCadreName }))
  })
  /** The server sends only the name of a class officer's role, so the id has to be looked up. */
  const currentRoleId = computed(() => options.value.find(({ label }) => label === currentRoleName)?.value)
  /** `undefined` until the user has selected a role. */
  const selectedRoleId = ref<number>()
  /** The role that the form shows and saves. */
  const displayedRoleId = computed(() => selectedRoleId.value ?? currentRoleId.value)
  return { request, options, currentRoleId, selectedRoleId, displayedRoleId }
}
