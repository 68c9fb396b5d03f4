import { shallowReactive } from 'vue'

/** Why the app wants a permission: the shell shows the last one while the system asks for it. */
export interface Explanation {
  title: string
  text: string
}
export const explanations = shallowReactive<Explanation[]>([])
