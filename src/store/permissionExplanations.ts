import { shallowReactive } from 'vue'

export interface PermissionExplanation {
  title: string
  text: string
}

/**
 * Why the app needs the permissions that the phone is asking the user for right now. `requestPermissions` adds an
 * explanation while the phone asks. The last one is shown above the page.
 */
export const permissionExplanations = shallowReactive<PermissionExplanation[]>([])
