/** The floating window shows the copilot and nothing else: no sign-in, no banners, no request to the service. */
export const inCopilotWindow = location.hash === '#/copilot';
