/** The fields of the forms that guests fill in. */
export const form = {
  countryCode: '+65',
  egiftFields: [
    { name: 'email', input: 'email', required: true },
    { name: 'phone', input: 'phone', required: false },
    { name: 'message', input: 'textarea', required: true },
  ],
};
