/** Set in the page's storage for whoever has been led to the work screen once. */
export const INTRODUCED = 'kiv_onboarding_v1';
