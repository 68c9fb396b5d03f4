/**
 * The steps of a form for health self-checks. The server decides which steps there are and in which order, and sends
 * the paths of their pages.
 */

import { requireData } from '@/apis/http'
import type { SelfCheckForm } from '@/apis/records/selfCheck'
import { selfCheckIntroduce } from '@/apis/selfCheck'
import { toast } from '@/platform/feedback'
import { checkSteps as storedSteps } from '@/services/handovers/selfCheck'
import { parseJson } from '@/utils/json'
import { toList } from '@/utils/lists'
import { ROUTES } from '../routes'

/** There are four kinds of steps. If the server sends more paths, the app ignores the rest. */
const MAX_STEPS = 4

/**
 * Parses `pageAddress`, a JSON list such as `["/pages/grow/goodHabit/GoodHabit"]`. Anything else counts as an empty
 * list.
 */
function parsePaths({ pageAddress = '' }: SelfCheckForm): string[] {
  const paths = toList(parseJson<unknown[]>(pageAddress))
  return paths.map(String)
}

/** Stores the steps of the form that the user has opened, for the pages that follow. */
export function storeStepPaths(formId: string, form: SelfCheckForm) {
  const paths = parsePaths(form)
  // Some forms have no paths of their own. They use the steps of the form that was opened before, which stay stored.
  storedSteps.update(paths.length ? { formId, paths } : { formId })
}

/**
 * Returns the stored paths. Loads them if the user hasn't seen the introduction of this form, for example after opening
 * a link to a later page.
 */
export async function loadStepPaths(formId: string): Promise<string[]> {
  const { formId: storedFormId, paths: storedPaths } = storedSteps.get()
  if (storedFormId === formId && storedPaths) return storedPaths
  storeStepPaths(formId, requireData(await selfCheckIntroduce({ id: formId })))
  return storedSteps.get().paths ?? []
}

/**
 * Returns the path of the page that follows `currentRoute`, or of the first step if there is no `currentRoute`. After
 * the last step comes the page for personal data. Unlike paths, routes don't begin with a slash.
 *
 * Returns `undefined` if `currentRoute` isn't a step of the form. If the form has no steps at all, the user also sees
 * an error.
 */
export function getNextPath(paths: string[], currentRoute?: string): string | undefined {
  const steps = paths.slice(0, MAX_STEPS)
  if (!steps.length) {
    toast('Path Error')
    return undefined
  }
  if (!currentRoute) return steps[0]

  const index = steps.indexOf(`/${currentRoute}`)
  if (index < 0) return undefined
  const isLastStep = index === steps.length - 1
  return isLastStep ? `/${ROUTES.personalData}` : steps[index + 1]
}
