/** The server's error codes for the list of who has completed an assignment, by what the page does about them. */

import { AUTH_REQUIRED, CLASS_NOT_READY, PERIOD_ACCESS_DENIED_CODES } from '@/features/programme/errors'

/** The user may not see who has completed an assignment. */
export const FORBIDDEN_CODES = [...PERIOD_ACCESS_DENIED_CODES, CLASS_NOT_READY, 'ZV_COMPLETION_FORBIDDEN']

/** The user can't see the list any more, so the page must not go on showing it. */
export const ACCESS_LOST_CODES = [...FORBIDDEN_CODES, AUTH_REQUIRED]

/** The selected day or assignment isn't available any more, so the user has to select another one. */
export const INVALID_FILTER_CODES = ['ZV_COMPLETION_FILTER_INVALID', 'ZV_CONTENT_NOT_OPEN']
