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

const parsePaths = ({ pageAddress = '' }: SelfCheckForm): string[] =>
  toList(parseJson<unknown[]>(pageAddress)).map(String)

/**
 * Stores the paths of the form's steps and returns them. The server may leave the paths out. Then the form has the same
 * steps as the form that the user opened before.
 */
export function storeStepPaths(formId: string, form: SelfCheckForm): string[] {
  const ownPaths = parsePaths(form)
  const paths = ownPaths.length ? ownPaths : (storedSteps.get().paths ?? [])
  if (paths.length) storedSteps.update({ formId, paths })
  return paths
}

/**
 * Returns the stored paths. Loads them if the user hasn't seen the introduction of this form, for example after opening
 * a link to a later page.
 */
export async function loadStepPaths(formId: string): Promise<string[]> {
  const stored = storedSteps.get()
  if (stored.formId === formId && stored.paths) return stored.paths
  return storeStepPaths(formId, requireData(await selfCheckIntroduce({ id: formId })))
}

/**
 * Returns the path of the page that follows `currentRoute`. After the last step, this is the page for personal data.
 * Without a `currentRoute`, returns the path of the first step. Unlike paths, routes don't begin with a slash.
 *
 * Returns `undefined` if `currentRoute` isn't one of the steps, or if the form has no steps. In the latter case, the
 * user sees an error.
 */
export function getNextPath(paths: string[], currentRoute?: string): string | undefined {
  if (!paths.length) {
    toast('Path Error')
    return undefined
  }
  if (!currentRoute) return paths[0]

  const steps = paths.slice(0, MAX_STEPS)
  const index = steps.indexOf(`/${currentRoute}`)
  if (index < 0) return undefined
  const isLastStep = index === steps.length - 1
  return isLastStep ? `/${ROUTES.personalData}` : steps[index + 1]
}
