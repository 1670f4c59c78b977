import { MatButton } from '@angular/material/button';
import { MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';

/** What a box with a title, a text and its buttons is made of. */
export const dialogParts = [MatButton, MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle];
