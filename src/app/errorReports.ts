import { BASE_HOST } from '#/backend/config';

/** Takes reports of errors, also before anybody has signed in. */
export const ERROR_REPORTS_URL = `${BASE_HOST}/admin/request-logs/api/frontend-errors`;
