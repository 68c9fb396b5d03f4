import { shallowReactive } from 'vue'

export interface PermissionExplanation {
  title: string
  text: string
}

/**
 * The explanations that are on screen: why the app needs the permissions that the phone is asking the user for right
 * now. `App.vue` shows the last one above the page.
 */
export const permissionExplanations = shallowReactive<PermissionExplanation[]>([])

/** Returns a function that hides the explanation again. */
export function showExplanation(explanation: PermissionExplanation): () => void {
  permissionExplanations.push(explanation)
  return () => {
    permissionExplanations.splice(permissionExplanations.indexOf(explanation), 1)
  }
}
